// What a new password has to be. It only guides the player: the server decides.
#pragma once
#include "game_settings.h"

struct PasswordRule {
  Q_GADGET
  FIELD(QString, sign)  // of the characters that it asks for
  FIELD(bool, isKept)
  bool operator==(const PasswordRule&) const = default;
};

QList<PasswordRule> PasswordRules(const GameSettings& wanted, const QString& password);

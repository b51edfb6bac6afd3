// A player as the staff sees him.
#pragma once
#include "player_records.h"

struct FoundPlayer {
  Q_GADGET
  FIELD(int, id)  // 0: nobody
  FIELD(QString, name)
  FIELD(QString, icon)  // pictures; none: this game doesn't have it
  FIELD(QString, frame)
  FIELD(QString, portrait)  // of his favourite hero
  FIELD(QString, rank)
  FIELD(bool, isOnline)
  FIELD(QString, activity)
  FIELD(QString, status)
  FIELD(bool, isBanned)
  FIELD(bool, canBan)  // an account of which the server says nothing can be neither banned nor freed
  FIELD(bool, canUnban)
  bool operator==(const FoundPlayer&) const = default;

  void SetStatus(const QString& told);
};

FoundPlayer FoundPlayerOf(const GMPlayerProfileDto& profile);

// What players read and see of the gift behind an effect.
#pragma once
#include <QString>

#include "dawn_upgrade_rules.h"

struct DawnGift {
  QString name, text;  // "+15 %" stands before the text
  QString picture;

  static DawnGift Of(DawnEffect effect);
};

QString NameOf(DawnRarity rarity);

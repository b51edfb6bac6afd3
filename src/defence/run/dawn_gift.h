// What players read and see of the gift behind an effect.
#pragma once
#include "dawn_upgrade_rules.h"
#include "record.h"

struct DawnGift {
  QString name, text;  // "+15 %" stands before the text
  QString picture;

  static DawnGift Of(DawnEffect effect);
};

QString NameOf(DawnRarity rarity);

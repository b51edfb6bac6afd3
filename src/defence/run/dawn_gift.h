// What players read and see of the gift behind an effect, and how much stronger it is than its card's rarity says.
#pragma once
#include "dawn_upgrade_rules.h"
#include "record.h"

struct DawnGift {
  QString name, text;  // "+15 %" stands before the text
  QString picture;

  static DawnGift Of(DawnEffect effect);
};

// All gifts roll the same percentages, but some per cent more of one thing are worth far less than of another.
struct DawnGiftStrength {
  Q_GADGET
  FIELD(DawnEffect, effect)
  FIELD(float, strength, 1)  // times the percentage that was rolled
  bool operator==(const DawnGiftStrength&) const = default;

  QString Fault() const { return strength > 0 ? QString() : "it gives nothing"; }
};

DawnOffer Strengthened(DawnOffer offer);

QString NameOf(DawnEffect effect);  // for the log
QString NameOf(DawnRarity rarity);

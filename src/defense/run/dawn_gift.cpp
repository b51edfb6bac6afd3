#include "dawn_gift.h"

#include "language_manager.h"

DawnGift DawnGift::Of(DawnEffect effect) {
  switch (effect) {
    case DawnEffect::MoveSpeed:
      return {Tr("Light feet"), Tr("walking speed"), "icon/speed"};
    case DawnEffect::Damage:
      return {Tr("Sharp beak"), Tr("damage of the hero"), "icon/attack"};
    case DawnEffect::AttackSpeed:
      return {Tr("Quick wings"), Tr("speed of attacks"), "icon/quick-hands"};
    case DawnEffect::PickupRadius:
      return {Tr("Good nose"), Tr("reach for loot"), "icon/reach"};
    case DawnEffect::DropMultiplier:
      return {Tr("Rummager"), Tr("yolk and scrap from loot"), "icon/bag"};
    case DawnEffect::StructureShield:
      return {Tr("Hard shell"), Tr("health of all buildings"), "figures/Barricade 3"};
    case DawnEffect::YemaIncome:
      return {Tr("Happy hens"), Tr("yolk that is made"), "figures/Yolk press"};
    case DawnEffect::ChatarraIncome:
      return {Tr("Scrap dealer"), Tr("scrap that is made"), "figures/Scrap mill"};
    case DawnEffect::TurretRange:
      return {Tr("Hawk's eye"), Tr("range of all towers"), "icon/eye"};
    case DawnEffect::TurretDamage:
      return {Tr("Hard-boiled eggs"), Tr("damage of all towers"), "figures/Egg thrower 2"};
  }
  return {};
}

QString NameOf(DawnRarity rarity) {
  switch (rarity) {
    case DawnRarity::Uncommon:
      return Tr("Uncommon");
    case DawnRarity::Rare:
      return Tr("Rare");
    case DawnRarity::Legendary:
      return Tr("Legendary");
    default:
      return Tr("Common");
  }
}

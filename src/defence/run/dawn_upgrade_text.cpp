#include "dawn_upgrade_text.h"

#include "language_manager.h"

DawnUpgradeText DawnUpgradeText::Of(DawnEffect effect) {
  switch (effect) {
    case DawnEffect::MoveSpeed:
      return {Tr("Light feet"), Tr("walking speed"), "icon/speed"};
    case DawnEffect::Damage:
      return {Tr("Sharp beak"), Tr("hero damage"), "icon/attack"};
    case DawnEffect::AttackSpeed:
      return {Tr("Quick wings"), Tr("hero attack speed"), "icon/quick-hands"};
    case DawnEffect::PickupRadius:
      return {Tr("Good nose"), Tr("loot pickup range"), "icon/reach"};
    case DawnEffect::DropMultiplier:
      return {Tr("Rummager"), Tr("yolk and scrap from loot"), "icon/bag"};
    case DawnEffect::StructureShield:
      return {Tr("Hard shell"), Tr("building health"), "figures/Barricade 3"};
    case DawnEffect::YemaIncome:
      return {Tr("Happy hens"), Tr("yolk production"), "figures/Yolk press"};
    case DawnEffect::ChatarraIncome:
      return {Tr("Scrap dealer"), Tr("scrap production"), "figures/Scrap mill"};
    case DawnEffect::TurretRange:
      return {Tr("Hawk's eye"), Tr("turret range"), "icon/eye"};
    case DawnEffect::TurretDamage:
      return {Tr("Hard-boiled eggs"), Tr("turret damage"), "figures/Egg thrower 2"};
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

#include "stat_type.h"

#include <QMetaEnum>

QList<StatType> AllStats() {
  QList<StatType> all;
  const auto names = QMetaEnum::fromType<StatType>();
  for (int i = 0; i < names.keyCount(); ++i) all.push_back(StatType(names.value(i)));
  return all;
}

QString EnumNameOf(StatType stat) { return QMetaEnum::fromType<StatType>().valueToKey(int(stat)); }

float& CharacterStats::operator[](StatType stat) {
  switch (stat) {
    case StatType::HP:
      return baseHP;
    case StatType::HPRegen:
      return baseHPRegen;
    case StatType::HPLeech:
      return baseHPLeech;
    case StatType::MP:
      return baseMP;
    case StatType::MPRegen:
      return baseMPRegen;
    case StatType::Damage:
      return baseDamage;
    case StatType::AttackSpeed:
      return baseAttackSpeed;
    case StatType::CooldownReduction:
      return baseCooldownReduction;
    case StatType::CriticalRate:
      return baseCriticalRate;
    case StatType::CriticalDamageMultiplier:
      return baseCriticalDamageMultiplier;
    case StatType::Defense:
      return baseDefense;
    case StatType::Shield:
      return baseShield;
    case StatType::MoveSpeed:
      return baseMoveSpeed;
    case StatType::CollectRange:
      return baseCollectRange;
    case StatType::MaxStats:
      return baseMaxStats;
    case StatType::MaxSkills:
      return baseMaxSkills;
  }
  throw std::logic_error("there is no such stat");
}

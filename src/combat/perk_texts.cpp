#include "perk_texts.h"

#include "text_pattern.h"

QString PerkTexts::Name(const Asset<StatPerkData>& perk) {
  if (!perk) return "";
  return perk->perkName.isEmpty() ? perk.name() : perk->perkName;
}

QString PerkTexts::Rarity(PerkRarity rarity) {
  switch (rarity) {
    case PerkRarity::Uncommon:
      return "<color=#3C8C2A>POCO COMÚN</color>";
    case PerkRarity::Rare:
      return "<color=#2367B8>RARO</color>";
    case PerkRarity::Legendary:
      return "<color=#B8740C>LEGENDARIO</color>";
    case PerkRarity::Common:
      break;
  }
  return "<color=#7A6A55>COMÚN</color>";
}

QString PerkTexts::Effect(const Asset<StatPerkData>& perk, float value) {
  if (!perk) return "";
  const StatType stat = perk->statType;
  const bool isShare = stat == StatType::HPLeech || stat == StatType::CriticalRate;
  if (perk->isPercentage) return Fill("+{0:0}% de {1}", {value, StatName(stat)});
  if (stat == StatType::CooldownReduction) return Fill("-{0:0}% de enfriamiento", {value});
  if (isShare) return Fill("+{0:0.#}% de {1}", {value * 100, StatName(stat)});
  const bool isTiny = value < 1;  // a whole number would say nothing of it
  return Fill(isTiny ? "+{0:0.#} de {1}" : "+{0:0} de {1}", {value, StatName(stat)});
}

QString PerkTexts::StatName(StatType stat) {
  switch (stat) {
    case StatType::HP:
      return "vida";
    case StatType::HPRegen:
      return "regeneración de vida";
    case StatType::HPLeech:
      return "robo de vida";
    case StatType::MP:
      return "energía";
    case StatType::MPRegen:
      return "regeneración de energía";
    case StatType::Damage:
      return "daño";
    case StatType::AttackSpeed:
      return "velocidad de ataque";
    case StatType::CooldownReduction:
      return "reducción de enfriamiento";
    case StatType::CriticalRate:
      return "probabilidad de crítico";
    case StatType::CriticalDamageMultiplier:
      return "daño crítico";
    case StatType::Defense:
      return "defensa";
    case StatType::Shield:
      return "escudo";
    case StatType::MoveSpeed:
      return "velocidad";
    case StatType::CollectRange:
      return "área de recogida";
    case StatType::MaxStats:
    case StatType::MaxSkills:
      break;
  }
  return NameOf(stat);
}

#include "hero_sheet.h"

#include "numbers.h"
#include "perk_card_labels.h"
#include "stat_icons.h"
#include "text_pattern.h"

QString SheetValue(StatType stat, float value) {
  switch (stat) {
    case StatType::HPRegen:
    case StatType::MPRegen:
      return Fill("{0:0.#}/s", {value});  // a fraction is much where it never ends
    case StatType::HPLeech:
    case StatType::CriticalRate:
      return Fill("{0:0.#}%", {value * 100});
    case StatType::AttackSpeed:
      return Fill("{0:0.##}s", {value});
    case StatType::CooldownReduction:
      return Fill("{0}%", {Rounded(value)});
    case StatType::CriticalDamageMultiplier:
      return Fill("{0:0.##}x", {value});
    case StatType::MoveSpeed:
      return Fill("{0:0.##}", {value});
    default:
      return QString::number(Rounded(value));
  }
}

QList<HeroFigure> SheetOf(const CharacterStats& stats) {
  QList<HeroFigure> sheet;
  for (const StatType stat : AllStats()) {
    if (stat != StatType::MaxStats && stat != StatType::MaxSkills)
      sheet.append({IconFor(stat), PerkCardLabels::StatName(stat), SheetValue(stat, stats[stat])});
  }
  return sheet;
}

QList<HeadlineFigure> HeadlinesOf(const CharacterStats& stats, const CharacterStats& withoutGains) {
  QList<HeadlineFigure> headlines;
  for (const StatType stat : {StatType::HP, StatType::Damage, StatType::MP}) {
    const int gain = Rounded(stats[stat] - withoutGains[stat]);
    headlines.append({IconFor(stat), PerkCardLabels::StatName(stat), Rounded(stats[stat]),
                      gain > 0 ? Fill("+{0}", {gain}) : QString()});
  }
  return headlines;
}

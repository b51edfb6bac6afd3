#include "hero_sheet.h"

#include "language_manager.h"
#include "local_number.h"
#include "numbers.h"
#include "perk_card_labels.h"
#include "stat_icons.h"
#include "strength.h"
#include "text_pattern.h"

namespace {

// Damage is so small a number that a tenth of it is worth its price.
int DecimalsOf(StatType stat, float value) {
  return stat == StatType::Damage && Rounded(value, 1) != Rounded(value, 0) ? 1 : 0;
}

QString EnglishValue(StatType stat, float value) {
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
    default: {
      const int decimals = DecimalsOf(stat, value);
      return FixedText(Rounded(value, decimals), decimals);
    }
  }
}

}  // namespace

QString SheetValue(StatType stat, float value) { return LocalNumber(EnglishValue(stat, value)); }

QList<HeroFigure> SheetOf(const CharacterStats& stats) {
  QList<HeroFigure> sheet;
  for (const StatType stat : AllStats()) {
    if (stat != StatType::MaxStats && stat != StatType::MaxSkills)
      sheet.append({IconFor(stat), PerkCardLabels::StatName(stat), SheetValue(stat, stats[stat])});
  }
  return sheet;
}

QList<HeadlineFigure> HeadlinesOf(const CharacterData& hero, const CharacterStats& stats,
                                  const CharacterStats& withoutGains) {
  const int hit = int(Rounded(StrengthOf(*hero.autoAttack, 1, stats).damage));
  QList<HeadlineFigure> headlines;
  for (const StatType stat : {StatType::HP, StatType::Damage, StatType::MP}) {
    const int decimals = DecimalsOf(stat, stats[stat]);
    const double gain = Rounded(stats[stat] - withoutGains[stat], decimals);
    headlines.append({.icon = IconFor(stat),
                      .name = PerkCardLabels::StatName(stat),
                      .value = Rounded(stats[stat], decimals),
                      .decimals = decimals,
                      .gain = gain > 0 ? LocalNumber(Fill("+{0:0.#}", {float(gain)})) : QString(),
                      .aside = stat == StatType::Damage ? Tr("{0} a hit", {hit}) : QString()});
  }
  return headlines;
}

#include "skill_growth.h"

#include "language_manager.h"
#include "local_number.h"
#include "numbers.h"
#include "strength.h"

namespace {

QList<PerkEffect> Better(const std::optional<Strength>& now, const Strength& next) {
  constexpr int mostLines = 3, mostLinesOfNew = 2;  // what is new needs room for its description
  constexpr Strength plainShot{.shots = 1, .seconds = 1, .pace = 2};
  constexpr float leastDamage = .5f, leastGain = .095f;  // what is less would read as 0
  constexpr float leastArea = 1.5f;                      // m of radius: what is smaller is a shot, however thick
  const Strength had = now.value_or(plainShot);
  QList<PerkEffect> lines;
  const auto add = [&](const QString& line, const char* icon, float gain = 0) {
    const QString more = gain > 0 ? LocalNumber(Fill("(+{0:0.#})", {gain})) : QString();
    lines.push_back({.before = LocalNumber(line), .gain = more, .icon = icon});
  };
  const auto addBetter = [&](auto Strength::*measure, const QString& line, const char* icon) {
    const float gain = float(next.*measure - had.*measure);
    if (gain > leastGain) add(line, icon, now && had.*measure > 0 ? gain : 0);
  };

  if (const float gain = next.damage - had.damage; next.damage > 0)
    add(Tr("Damage {0}", {Rounded(next.damage)}), "attack",
        had.damage > 0 && gain > leastDamage ? Rounded(gain) : 0);
  if (next.healing > 0) add(Tr("Heals {0}", {next.healing}), "regen", float(next.healing - had.healing));
  addBetter(&Strength::shots, Tr("Shots {0}", {next.shots}), "arrow-fan");
  addBetter(&Strength::jumps, Tr("Jumps {0}", {next.jumps}), "chain-spark");
  addBetter(&Strength::blasts, Tr("Blasts {0}", {next.blasts}), "bomb");
  addBetter(&Strength::pace, Tr("Rate {0:0.#}/s", {next.pace}), "quick-hands");
  if (next.radius >= leastArea) addBetter(&Strength::radius, Tr("Radius {0:0.#} m", {next.radius}), "orb");
  addBetter(&Strength::health, Tr("HP {0}", {next.health}), "heart");
  addBetter(&Strength::range, Tr("Range {0:0.#} m", {next.range}), "critical");
  addBetter(&Strength::seconds, Tr("Lasts {0:0.#} s", {next.seconds}), "cooldown");
  addBetter(&Strength::leech, Tr("Heals {0:0.#} per hit", {next.leech}), "regen");
  return lines.mid(0, now ? mostLines : mostLinesOfNew);
}

QList<PerkEffect> GrowthFrom(int level, const auto& skill, const CharacterStats& hero) {
  return Better(level > 0 ? std::optional(StrengthOf(skill, level, hero)) : std::nullopt,
                StrengthOf(skill, level + 1, hero));
}

}  // namespace

QList<PerkEffect> GrowthOf(const SkillData& skill, int fromLevel, const CharacterStats& hero) {
  return GrowthFrom(fromLevel, skill, hero);
}

QList<PerkEffect> GrowthOf(const SkillPerkData& perk, int fromLevel, const CharacterStats& hero) {
  return GrowthFrom(fromLevel, perk, hero);
}

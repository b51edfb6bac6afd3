#include "forge_stat.h"

#include "game_instance.h"
#include "stat_gain.h"
#include "stat_icons.h"

QList<ForgeStat> StatsOf(const WornItem& item, const std::optional<WornItem>& before) {
  const CharacterStats now = GainsOf(item), old = before ? GainsOf(*before) : CharacterStats();
  const CharacterData& hero = *GameInstance::Singleton->GetCharacterData();
  QList<ForgeStat> stats;
  for (const StatType stat : AllStats()) {
    constexpr float nothing = .0001f;
    if (std::abs(now[stat]) > nothing)
      stats.append({IconFor(stat), before ? GainFor(hero, stat, old[stat]) : "", GainFor(hero, stat, now[stat])});
  }
  return stats;
}

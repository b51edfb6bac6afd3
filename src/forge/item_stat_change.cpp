#include "item_stat_change.h"

#include "game_instance.h"
#include "stat_gain.h"
#include "stat_icons.h"

QList<ItemStatChange> StatChangesOf(const LeveledItem& item, const std::optional<LeveledItem>& before) {
  const CharacterStats now = StatAmountsOf(item), old = before ? StatAmountsOf(*before) : CharacterStats();
  const CharacterData& hero = *GameInstance::Singleton->GetCharacterData();
  QList<ItemStatChange> stats;
  for (const StatType stat : AllStats()) {
    constexpr float negligible = .0001f;
    if (std::abs(now[stat]) > negligible)
      stats.append(
          {IconFor(stat), before ? StatGainText(hero, stat, old[stat]) : "", StatGainText(hero, stat, now[stat])});
  }
  return stats;
}

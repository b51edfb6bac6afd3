#include "map_gains.h"

#include "language_manager.h"
#include "non_currency_reward.h"
#include "short_amount.h"

namespace {

void AddExperience(QList<RewardTile>& tiles, const QString& picture, const QString& name, int amount) {
  if (amount > 0)
    tiles << RewardTile{.picture = picture,
                        .name = name,
                        .amount = amount,
                        .count = ShortAmount(amount),
                        .rarity = int(Rarity::Uncommon)};
}

}  // namespace

QList<RewardTile> GainsOfFirstWins(const QList<Asset<MapInfoData>>& maps) {
  QList<CompletionRewards> wins;
  for (const Asset<MapInfoData>& map : maps)
    if (map->isRewardOnCompleteFirstTime) wins << CompletionRewards{map->WinMapRewards, NonCurrencyRewardOf(*map)};
  return GainsOf(wins);
}

QList<RewardTile> GainsOf(const QList<CompletionRewards>& wins) {
  QList<RewardTile> currencies, experience, items;
  for (const CompletionRewards& win : wins) {
    for (const MapRewards& reward : win.rewards) {
      if (reward.currency && reward.amount > 0) currencies << TileOf(*reward.currency, reward.amount);
      AddExperience(experience, "icon/level", Tr("Account XP"), reward.accountExp);
      AddExperience(experience, "icon/xp", Tr("Hero XP"), reward.characterExp);
      AddExperience(experience, "icon/crown", Tr("Mastery XP"), reward.characterMasteryAmount);
    }
    if (const RewardTile item = ContentTileOf(win.special); !item.name.isEmpty()) items << item;
  }
  return MergedTiles(currencies + experience + items);
}

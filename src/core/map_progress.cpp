#include "map_progress.h"

#include "game_instance.h"
#include "player_save.h"

bool IsUnlocked(const MapInfoData& map) {
  return map.isUnlocked || PlayerSave::GetUnlockedMaps().contains(map.mapId);
}

bool IsFirstClearRewardClaimed(const MapInfoData& map) {
  return PlayerSave::LoadClaimedMapRewards().contains(map.mapId);
}

Asset<MapInfoData> MapAfter(const Asset<MapInfoData>& map) {
  const auto& maps = GameInstance::Singleton->mapInfoData;
  const auto isNext = [&](const Asset<MapInfoData>& other) {
    return !other->isEventMap && other->canIgnoreMap == map->canIgnoreMap;
  };
  const auto found = std::ranges::find_if(maps, [&](const auto& one) { return one == map && !one->isEventMap; });
  const auto next = found == maps.end() ? found : std::find_if(found + 1, maps.end(), isNext);
  return next == maps.end() ? Asset<MapInfoData>() : *next;
}

int EntryPriceOf(const MapInfoData& map) {
  return map.isNeedCurrency && map.currency ? std::max(map.amount, 0) : 0;
}

bool IsFirstClearPending(const MapInfoData& map) {
  if (!map.isRewardOnCompleteFirstTime) return false;
  if (map.WinMapRewards.isEmpty() && map.rewardType == MapRewardType::None) return false;
  return !IsFirstClearRewardClaimed(map);
}

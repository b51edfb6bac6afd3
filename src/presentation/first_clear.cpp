#include "first_clear.h"

#include <QUuid>

#include "game_instance.h"
#include "map_progress.h"
#include "player_save.h"

namespace {

int Sum(int a, int b) { return int(std::min<qint64>(qint64(a) + b, std::numeric_limits<int>::max())); }

struct Progress {
  int level, exp;
};

// At the last level nothing is left over.
Progress Raised(Progress now, int exp, int lastLevel, int (GameInstance::*needed)(int) const) {
  const GameInstance& data = *GameInstance::Singleton;
  for (now.exp = Sum(now.exp, exp); now.level < lastLevel; ++now.level) {
    const int need = (data.*needed)(now.level);
    if (need < 0 || now.exp < need) return now;
    now.exp -= need;
  }
  return {now.level, 0};
}

void AddExperience(const MapRewards& reward, const CharacterData& hero) {
  const GameInstance& data = *GameInstance::Singleton;
  const Progress account =
      Raised({PlayerSave::GetAccountLevel(), PlayerSave::GetAccountCurrentExp()}, reward.accountExp,
             data.accountLevels.accountMaxLevel, &GameInstance::GetAccountExpForLevel);
  PlayerSave::SetAccountLevel(account.level);
  PlayerSave::SetAccountCurrentExp(account.exp);

  const int id = hero.characterId;
  if (PlayerSave::GetCharacterLevel(id) < hero.maxLevel)  // his levels are bought with it
    PlayerSave::SetCharacterCurrentExp(id, Sum(PlayerSave::GetCharacterCurrentExp(id), reward.characterExp));

  const Progress mastery =
      Raised({PlayerSave::GetCharacterMasteryLevel(id), PlayerSave::GetCharacterCurrentMasteryExp(id)},
             reward.characterMasteryAmount, data.characterMastery.maxMasteryLevel - 1,
             &GameInstance::GetMasteryExpForLevel);
  PlayerSave::SetCharacterMasteryLevel(id, mastery.level);
  PlayerSave::SetCharacterCurrentMasteryExp(id, mastery.exp);
}

void AddThing(const MapInfoData& map) {
  if (const auto& icon = map.iconItem; icon && map.rewardType == MapRewardType::Icon) {
    if (!PlayerSave::IsIconPurchased(icon->iconId)) PlayerSave::AddIcon(PurchasedIcon{icon->iconId});
  } else if (const auto& frame = map.frameItem; frame && map.rewardType == MapRewardType::Frame) {
    if (!PlayerSave::IsFramePurchased(frame->frameId)) PlayerSave::AddFrame(PurchasedFrame{frame->frameId});
  } else if (const auto& hero = map.characterData; hero && map.rewardType == MapRewardType::Character) {
    const QString id = QString::number(hero->characterId);
    if (!PlayerSave::IsCharacterPurchased(id)) PlayerSave::AddCharacter(PurchasedCharacter{id});
  } else if (const auto& item = map.inventoryItem; item && map.rewardType == MapRewardType::InventoryItem) {
    PurchasedInventoryItem owned;
    owned.uniqueItemGuid = QUuid::createUuid().toString(QUuid::WithoutBraces);
    owned.itemId = item->itemId;
    PlayerSave::AddInventoryItem(owned);
    PlayerSave::NotifyInventoryChanged();
  }
}

}  // namespace

void ClaimFirstClear(const MapInfoData& map, const CharacterData& hero) {
  if (!IsFirstClearPending(map)) return;
  const auto together = SecurePrefs::DeferSave();
  for (const MapRewards& reward : map.WinMapRewards) {
    if (reward.currency) AddCurrency(reward.currency->coinID, reward.amount);
    AddExperience(reward, hero);
  }
  PlayerSave::SaveClaimedMapRewards(PlayerSave::LoadClaimedMapRewards() << map.mapId);
  AddThing(map);
}

void AddCurrency(const QString& coinId, int amount) {
  const int before = PlayerSave::GetCurrency(coinId);
  int after = Sum(before, std::max(amount, 0));
  for (const Asset<Currency>& coin : GameInstance::Singleton->currencyData) {
    if (coin->coinID == coinId && coin->useMaxAmount && !coin->canExceedMaxValue)
      after = std::min(after, std::max(before, coin->maxAmount));
  }
  PlayerSave::SetCurrency(coinId, after);
}

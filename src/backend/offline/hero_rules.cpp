#include "hero_rules.h"

#include "game_instance.h"
#include "hero_growth.h"
#include "monetization_manager.h"
#include "player_save.h"

namespace {

bool IsItemOwned(const QString& guid) {
  return std::ranges::any_of(PlayerSave::GetInventoryItems(),
                             [&](const auto& item) { return item->uniqueItemGuid == guid; });
}

void RemoveItemFromAllCharacters(const QString& guid) {
  for (const Asset<CharacterData>& hero : GameInstance::Singleton->characterData) {
    for (const QString& slot : hero->itemSlots + hero->runeSlots) {
      if (PlayerSave::GetCharacterSlotItem(hero->characterId, slot) == guid)
        PlayerSave::ClearCharacterSlot(hero->characterId, slot);
    }
  }
}

}  // namespace

bool IsCharacterOwned(int characterId) {
  const Asset<CharacterData> hero = GameInstance::Singleton->GetCharacterDataById(characterId);
  return hero && (hero->isUnlock || PlayerSave::IsCharacterPurchased(QString::number(characterId)));
}

RequestResult TrySelectCharacter(int characterId) {
  if (!IsCharacterOwned(characterId)) return RequestResult::Fail("0");
  PlayerSave::SetSelectedCharacter(characterId);
  return RequestResult::Ok();
}

RequestResult TrySetFavouriteOnDevice(int characterId) {
  if (!IsCharacterOwned(characterId)) return RequestResult::Fail("0");
  PlayerSave::SetFavouriteCharacter(characterId);
  return RequestResult::Ok();
}

RequestResult TryUnlockCharacterSkin(int characterId, int skinId) {
  const Asset<CharacterData> hero = GameInstance::Singleton->GetCharacterDataById(characterId);
  if (!hero || skinId < 0 || skinId >= hero->characterSkins.size()) return RequestResult::Fail("0");
  const CharacterSkin& skin = hero->characterSkins[skinId];
  QList<int> unlocked = PlayerSave::LoadCharacterUnlockedSkins(characterId);
  if (skin.isUnlocked || unlocked.contains(skinId)) return RequestResult::Fail("2");
  if (!MonetizationManager::TryPay(skin.unlockCurrencyId, skin.unlockPrice)) return RequestResult::Fail("0");
  PlayerSave::SaveCharacterUnlockedSkins(characterId, unlocked << skinId);
  PlayerSave::SetCharacterSkin(characterId, skinId);
  return RequestResult::Ok();
}

RequestResult UpdateCharacterSkin(int characterId, int skinId) {
  const Asset<CharacterData> hero = GameInstance::Singleton->GetCharacterDataById(characterId);
  const bool exists = hero && skinId >= 0 && skinId < hero->characterSkins.size();
  if (!exists || !(hero->characterSkins[skinId].isUnlocked ||
                   PlayerSave::LoadCharacterUnlockedSkins(characterId).contains(skinId)))
    return RequestResult::Fail("0");
  PlayerSave::SetCharacterSkin(characterId, skinId);
  return RequestResult::Ok();
}

RequestResult TryCharacterLevelUp(int characterId) {
  const Asset<CharacterData> hero = GameInstance::Singleton->GetCharacterDataById(characterId);
  const int level = PlayerSave::GetCharacterLevel(characterId);
  const std::optional<HeroLevelCost> next = hero ? NextLevelCost(*hero, level) : std::nullopt;
  if (!next) return RequestResult::Fail("0");
  const int exp = PlayerSave::GetCharacterCurrentExp(characterId);
  if (exp < next->exp) return RequestResult::Fail("1");
  if (!MonetizationManager::TryPay(hero->currencyId, next->price)) return RequestResult::Fail("2");
  PlayerSave::SetCharacterCurrentExp(characterId, exp - next->exp);
  PlayerSave::SetCharacterLevel(characterId, level + 1);
  return RequestResult::Ok();
}

RequestResult TryUpgradeStat(const StatUpgrade& upgrade, int characterId) {
  const int level = PlayerSave::GetCharacterUpgradeLevel(characterId, upgrade.statType);
  if (level >= upgrade.upgradeMaxLevel || level >= upgrade.upgradeCosts.size()) return RequestResult::Fail("0");
  if (!MonetizationManager::TryPay(upgrade.currencyTag, upgrade.GetUpgradeCost(level + 1)))
    return RequestResult::Fail("1");
  PlayerSave::SetCharacterUpgradeLevel(characterId, upgrade.statType, level + 1);
  return RequestResult::Ok();
}

RequestResult SetCharacterSlotItem(int characterId, const QString& slotName, const QString& uniqueItemGuid) {
  if (!uniqueItemGuid.isEmpty()) {
    if (!IsItemOwned(uniqueItemGuid)) return RequestResult::Fail("0");
    RemoveItemFromAllCharacters(uniqueItemGuid);
  }
  PlayerSave::SetCharacterSlotItem(characterId, slotName, uniqueItemGuid);
  PlayerSave::NotifyInventoryChanged();
  return RequestResult::Ok();
}

RequestResult DeletePurchasedItem(const QString& uniqueItemGuid) {
  if (!IsItemOwned(uniqueItemGuid)) return RequestResult::Fail("0");
  RemoveItemFromAllCharacters(uniqueItemGuid);
  PlayerSave::RemoveInventoryItem(uniqueItemGuid);
  PlayerSave::NotifyInventoryChanged();
  return RequestResult::Ok();
}

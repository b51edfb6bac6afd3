#include "ui_character_menu.h"

#include "audio_manager.h"
#include "backend_manager.h"
#include "game_instance.h"
#include "hero_growth.h"
#include "hero_rules.h"
#include "hero_stats.h"
#include "language_manager.h"
#include "monetization_manager.h"
#include "player_save.h"
#include "popup_text.h"
#include "portraits.h"
#include "rarity_ladder_data.h"
#include "ways.h"

using PopupText::Translate;

namespace {

QString RankOf(const CharacterData& hero) {
  const auto tier = RarityLadderData::Singleton->GetTierByLegacyRarity(Rarity(hero.characterRarity));
  return tier ? tier->GetDisplayName() : QString();
}

QString IconOfCurrency(const QString& coinId) { return IconOf(MonetizationManager::GetCurrencyIcon(coinId)); }

// Who chose none wears the one that looks like himself.
int WornSkin(const CharacterData& hero) {
  const int chosen = PlayerSave::GetCharacterSkin(hero.characterId);
  if (chosen >= 0) return chosen;
  const auto& skins = hero.characterSkins;
  const auto own = std::ranges::find(skins, hero.characterModel, &CharacterSkin::skinCharacterModel);
  return own == skins.end() ? UICharacterMenu::noSkin : int(own - skins.begin());
}

}  // namespace

void UICharacterMenu::Opened() { shown = GameInstance::Singleton->GetCharacterData(); }

void UICharacterMenu::Read() {
  hasShop = (*Ways::Singleton)->Leads("Shop");
  heroes = HeroesFor(filter);
  ReadDetails();
  ReadUpgrades();

  const HeroLoadout loadout = StoredLoadout(*shown);
  const CharacterStats stats = HeroStats(*shown, loadout);
  headlines = HeadlinesOf(stats, HeroStats(*shown, {.level = loadout.level, .upgrades = {}, .gear = {}}));
  sheet = SheetOf(stats);

  const QList<OwnedItem> owned = OwnedItems();
  places = UIItemsApply::SlotsFor(*shown, owned);
  slot = std::clamp<int>(slot, 0, std::max<int>(0, places->size() - 1));
  fitting = places->isEmpty() ? QList<ItemApplyEntry>()
                              : UIItemsApply::ItemsFor(*shown, places->at(slot).slotName, owned);
  ReadSkills(stats);
  ReadSkins();
}

void UICharacterMenu::ReadDetails() {
  const GameInstance& data = *GameInstance::Singleton;
  const int id = shown->characterId, level = PlayerSave::GetCharacterLevel(id);
  const auto next = NextLevelOf(*shown, level);
  const int mastery = PlayerSave::GetCharacterMasteryLevel(id);
  const CharacterMasteryLevel& rank = data.GetMasteryLevel(mastery);
  const bool hasNextRank = mastery < data.characterMastery.maxMasteryLevel - 1;
  hero = {.characterId = id,
          .name = Translate(shown->characterNameTranslated, shown->characterName),
          .description = Translate(shown->characterDescriptionTranslated, shown->characterDescription),
          .portrait = FigureOf(*shown, preview == noSkin ? PlayerSave::GetCharacterSkin(id) : preview),
          .rarity = int(shown->characterRarity),
          .rank = RankOf(*shown),
          .role = Translate(shown->characterClassTranslated, shown->characterClassType),
          .element = Translate(shown->characterType->typeNameTranslated, shown->characterType->typeName),
          .elementIcon = IconOf(shown->GetCharacterTypeIcon()),
          .isLocked = !IsCharacterOwned(id),
          .isSelected = id == PlayerSave::GetSelectedCharacter(),
          .isFavourite = id == PlayerSave::GetFavouriteCharacter(),
          .level = level,
          .exp = PlayerSave::GetCharacterCurrentExp(id),
          .nextExp = next ? next->exp : 0,
          .price = next ? next->price : 0,
          .currency = IconOfCurrency(shown->currencyId),
          .mastery = Translate(rank.masteryNameTranslated, rank.masteryName),
          .masteryIcon = rank.masteryIcon.name,
          .masteryExp = PlayerSave::GetCharacterCurrentMasteryExp(id),
          .nextMasteryExp = hasNextRank ? data.GetMasteryExpForLevel(mastery) : 0};
}

void UICharacterMenu::ReadUpgrades() {
  const QMap<StatType, int> levels = PlayerSave::LoadAllCharacterUpgradeLevels(shown->characterId);
  QList<UpgradeEntry> entries;
  for (const StatUpgrade& upgrade : shown->statUpgrades) {
    const int level = levels.value(upgrade.statType);
    const bool isMax = level >= upgrade.upgradeMaxLevel;
    entries.append(
        {.stat = int(upgrade.statType),
         .icon = IconOf(upgrade.upgradeIcon),
         .name = Translate(upgrade.upgradeNameTranslated, upgrade.upgradeName),
         .gain = isMax ? QString() : UIItemsApply::GainText(upgrade.statType, upgrade.upgradeAmounts.value(level)),
         .level = level,
         .maxLevel = upgrade.upgradeMaxLevel,
         .price = upgrade.upgradeCosts.value(level),
         .currency = IconOfCurrency(upgrade.currencyTag)});
  }
  upgrades = entries;
}

void UICharacterMenu::ReadSkills(const CharacterStats& stats) {
  const QList<Asset<SkillData>> all = AllSkillsOf(*shown);
  QList<SkillInfoEntry> entries;
  for (const auto& one : all) entries.append(InfoOf(*one, one == shown->autoAttack));
  skills = entries;
  skill = std::clamp<int>(skill, 0, all.size() - 1);
  explained = entries[skill];
  steps = StepsOf(*all[skill], stats);
}

void UICharacterMenu::ReadSkins() {
  const QList<int> unlocked = PlayerSave::LoadCharacterUnlockedSkins(shown->characterId);
  const int worn = WornSkin(*shown);
  QList<SkinEntry> entries;
  for (int index = 0; index < shown->characterSkins.size(); ++index) {
    const CharacterSkin& skin = shown->characterSkins[index];
    entries.append({.skinIndex = index,
                    .portrait = FigureOf(skin.skinCharacterModel),
                    .name = Translate(skin.skinNameTranslated, skin.skinName),
                    .isLocked = !skin.isUnlocked && !unlocked.contains(index),
                    .isWorn = index == worn,
                    .price = skin.unlockPrice,
                    .currency = IconOfCurrency(skin.unlockCurrencyId)});
  }
  skins = entries;
}

void UICharacterMenu::Undone(const QString&, const RequestResult&) {
  Say(Tr("Could not save. The change was undone."), "bad");
}

void UICharacterMenu::ShowCharacterDetails(int characterId) {
  Do([&] {
    const auto next = GameInstance::Singleton->GetCharacterDataById(characterId);
    if (!next) return;
    shown = next;
    preview = noSkin;
    ReadSoon();
  });
}

void UICharacterMenu::ShowSide(int next) {
  Do([&] {
    side = next;
    preview = noSkin;
    ReadSoon();
  });
}

void UICharacterMenu::ShowInside(const QString& what) {
  Do([&] { inside = what; });
}

void UICharacterMenu::Filter(const QString& field, const QVariant& value) {
  Do([&] {
    const QMetaObject& fields = HeroFilter::staticMetaObject;
    fields.property(fields.indexOfProperty(qPrintable(field))).writeOnGadget(&filter, value);
    ReadSoon();
  });
}

void UICharacterMenu::Ask(const Question& question, const Answer& answer) {
  Do([&] { AskFor(question, answer).Detach(); });
}

Task<> UICharacterMenu::AskFor(Question question, Answer answer) {
  const int id = shown->characterId;
  if (!IsCharacterOwned(id)) co_return Say(Tr("Character is not unlocked!"), "bad");
  RequestResult result;
  {
    const Turn turn(*this);
    if (!turn) co_return;
    result = co_await question(**BackendManager::Service, id);
  }
  answer(result);
}

void UICharacterMenu::Cheer(const QString& sound) {
  ++cheers;
  AudioManager::Singleton->PlayAudio(sound, "master");
}

void UICharacterMenu::OnClickSelectCharacter() {
  Ask([](IBackendService& service, int id) { return service.UpdateSelectedCharacterAsync(id); },
      [this](const RequestResult& result) {
        if (result.Success) return Back();
        Say(Tr("Character is not unlocked!"), "bad");
      });
}

void UICharacterMenu::OnClickSetFavourite() {
  Ask([](IBackendService& service, int id) { return service.UpdatePlayerCharacterFavouriteAsync(id); },
      [this](const RequestResult& result) {
        if (!result.Success) WriteLog(Log::Level::Error, LogName(), "Failed to update favourite character");
      });
}

void UICharacterMenu::OnClickLevelUp() {
  Ask([](IBackendService& service, int id) { return service.UpdateCharacterLevelUP(id); },
      [this](const RequestResult& result) {
        if (result.Success) {
          Cheer("level-up");
          const int level = PlayerSave::GetCharacterLevel(shown->characterId);
          return Say(Fill("{0} : {1}", {Tr("Level Up successful!"), level}), "good");
        }
        if (result.Reason == "0") return Say(Tr("Already at max level."), "bad");
        if (result.Reason == "1") return Say(Tr("Not enough EXP."), "bad");
        if (result.Reason == "2") return Say(Tr("Not enough currency."), "bad");
        const std::string reason = result.Reason.toStdString();
        WriteLog(Log::Level::Warning, LogName(), "Level up refused: " + reason);
      });
}

void UICharacterMenu::OnClickUpgrade(int stat) {
  const auto& all = shown->statUpgrades;
  const auto upgrade = std::ranges::find(all, StatType(stat), &StatUpgrade::statType);
  if (upgrade == all.end()) return;
  Ask([one = *upgrade](IBackendService& service,
                       int id) { return service.UpdateCharacterStatUpgradeAsync(one, id); },
      [this](const RequestResult& result) {
        if (result.Success) return Cheer("purchase");
        Say(result.Reason == "0" ? Tr("Already at max level.") : Tr("Not enough currency."), "bad");
      });
}

void UICharacterMenu::OpenSlot(int next) {
  Do([&] {
    slot = next;
    ReadSoon();
  });
}

void UICharacterMenu::ApplyItemToSlot(const QString& uniqueItemGuid) {
  if (slot >= places->size()) return;
  const QString name = places->at(slot).slotName;
  const bool isOn = PlayerSave::GetCharacterSlotItem(shown->characterId, name) == uniqueItemGuid;
  Ask([=](IBackendService& service,
          int id) { return service.SetCharacterItemAsync(id, name, isOn ? QString() : uniqueItemGuid); },
      [this](const RequestResult& result) {
        if (result.Success) return;
        WriteLog(Log::Level::Warning, LogName(), "Equip failed: " + result.Reason.toStdString());
      });
}

void UICharacterMenu::ShowSkill(int next) {
  Do([&] {
    skill = next;
    ReadSoon();
  });
}

void UICharacterMenu::ChangeCharacterSkin(int skinIndex) {
  Do([&] {
    const auto entry = std::ranges::find(*skins, skinIndex, &SkinEntry::skinIndex);
    if (entry == skins->end()) return;
    preview = entry->isLocked || hero.isLocked ? skinIndex : noSkin;
    ReadSoon();
    if (preview != noSkin || entry->isWorn) return;
    Ask([=](IBackendService& service, int id) { return service.UpdateCharacterSkin(id, skinIndex); },
        [this](const RequestResult& result) { cheers += result.Success; });
  });
}

void UICharacterMenu::UnlockSkin() {
  Ask([this](IBackendService& service, int id) { return service.UnlockCharacterSkin(id, preview); },
      [this](const RequestResult& result) {
        if (!result.Success) return Say(Tr("Not enough currency."), "bad");
        preview = noSkin;
        ReadSoon();
        Cheer("purchase");
      });
}

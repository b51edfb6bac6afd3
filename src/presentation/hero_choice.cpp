#include "hero_choice.h"

#include "audio_manager.h"
#include "game_instance.h"
#include "language_manager.h"
#include "player_save.h"
#include "portraits.h"
#include "run_report.h"
#include "run_scene.h"

namespace {

bool IsOwned(const CharacterData& hero) {
  return hero.isUnlock || PlayerSave::IsCharacterPurchased(QString::number(hero.characterId));
}

}  // namespace

// Chosen is the furthest map that is open.
void HeroChoice::Awake() {
  for (const auto& map : GameInstance::Singleton->mapInfoData)
    if (IsUnlocked(*map)) chosenMap = map->mapId;
  AudioManager::Singleton->PlayAmbientAudio("home");
  Show();
}

void HeroChoice::Show() {
  gold = PlayerSave::GetCurrency(GameInstance::Singleton->goldCurrency);
  kills = PlayerSave::GetScore();
  QList<HeroCard> all;
  for (const auto& hero : GameInstance::Singleton->characterData) {
    const int id = hero->characterId;
    all.push_back({id, hero->characterName, hero->characterClassType, FigureOf(hero->characterModel),
                   int(hero->characterRarity), PlayerSave::GetCharacterLevel(id), IsOwned(*hero),
                   id == PlayerSave::GetSelectedCharacter()});
  }
  heroes = all;
  QList<MapCard> places;
  for (const auto& map : GameInstance::Singleton->mapInfoData)
    places.push_back({map->mapId, map->mapName, map->difficultyRating, IsUnlocked(*map), map->mapId == chosenMap});
  maps = places;
}

void HeroChoice::ChooseHero(int id) {
  Do([&] {
    const auto hero = GameInstance::Singleton->GetCharacterDataById(id);
    if (!hero || !IsOwned(*hero)) return AudioManager::Singleton->PlayAudio("refused", "master");
    PlayerSave::SetSelectedCharacter(id);
    Show();
  });
}

void HeroChoice::ChooseMap(int id) {
  Do([&] {
    const auto map = GameInstance::Singleton->GetMapInfoDataById(id);
    if (!map || !IsUnlocked(*map)) return AudioManager::Singleton->PlayAudio("refused", "master");
    chosenMap = id;
    Show();
  });
}

void HeroChoice::Play() {
  Do([&] {
    if (!isCalling) ::Play(GameInstance::Singleton->GetMapInfoDataById(chosenMap));
  });
}

void HeroChoice::PlayTogether() {
  Do([&] {
    if (!isCalling) CallOthers().Detach();
  });
}

Task<> HeroChoice::CallOthers() {
  isCalling = true;
  refusal = QString();
  const std::string whyNot = co_await ::PlayTogether(GameInstance::Singleton->GetMapInfoDataById(chosenMap));
  if (whyNot.empty()) co_return;
  isCalling = false;
  refusal = whyNot == "No answer" ? Tr("Nobody answers") : Tr("The others can't take you along just now");
}

#include "ui_main_menu.h"

#include "doors.h"
#include "game_instance.h"
#include "game_manager.h"
#include "greetings.h"
#include "map_progress.h"
#include "player_save.h"
#include "popup_text.h"
#include "portraits.h"
#include "scene_ambient_audio.h"
#include "unsaved_notice.h"

using PopupText::Translate;

namespace {

const GameInstance& Data() { return *GameInstance::Singleton; }

}  // namespace

void UIMainMenu::Opened() {
  Ways& ways = **Ways::Singleton;
  for (const Door& door : Doors()) ways.Lead(door.name, door.open);
  for (const auto& one : Data().mapInfoData)
    if (IsUnlocked(*one)) mapId = one->mapId;
}

void UIMainMenu::Read() {
  player = PlayerSave::GetPlayerName();
  level = PlayerSave::GetAccountLevel();
  exp = PlayerSave::GetAccountCurrentExp();
  nextExp = std::max(Data().GetAccountExpForLevel(level), 0);

  const Asset<CharacterData> chosen = Data().GetCharacterData();
  portrait = FigureOf(chosen->characterModel);
  hero = Translate(chosen->characterNameTranslated, chosen->characterName);
  const auto& rank = Data().GetMasteryLevel(PlayerSave::GetCharacterMasteryLevel(chosen->characterId));
  mastery = Translate(rank.masteryNameTranslated, rank.masteryName);

  const auto next = Data().GetMapInfoDataById(mapId);
  map = Translate(next->mapNameTranslated, next->mapName);
  mapPicture = next->mapPreviewImage.name;

  QVariantMap open;
  for (const Door& door : Doors()) open[door.name] = door.badge ? door.badge() : 0;
  doors = open;
}

void UIMainMenu::Play() {
  Do([&] { GameManager::Singleton->StartGame(mapId); });
}

void BuildHome() {
  GameObject::Create("music")->Add<SceneAmbientAudio>()->ambientClip = "home";
  const Ref<GameObject> ways = GameObject::Create("ways");
  ways->Add<Greetings>();
  const Ref<Ways> all = ways->Add<Ways>();
  all->Begin(Open<UIMainMenu>());
  Open<UnsavedNotice>();
}

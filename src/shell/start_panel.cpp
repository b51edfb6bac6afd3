#include "start_panel.h"

#include "audio_manager.h"
#include "game_instance.h"
#include "game_manager.h"
#include "map_progress.h"
#include "overlay_keys.h"
#include "player_save.h"
#include "popup_text.h"
#include "portraits.h"
#include "run_scene.h"

using PopupText::Translate;

namespace {

const GameInstance& Data() { return *GameInstance::Singleton; }

HeroCard CardOf(const Asset<CharacterData>& hero) {
  return {.id = hero->characterId,
          .key = hero.name(),
          .name = Translate(hero->characterNameTranslated, hero->characterName),
          .role = Translate(hero->characterClassTranslated, hero->characterClassType),
          .roleIcon = hero->characterClassIcon.name,
          .portrait = FigureOf(hero->characterModel)};
}

int StepOf(Qt::Key back, Qt::Key on) { return input->keys.Pressed(on) - input->keys.Pressed(back); }

// Round and round.
template <class Card> int IdBeside(const QList<Card>& cards, const Card& card, int step) {
  return cards[(cards.indexOf(card) + cards.size() + step) % cards.size()].id;
}

}  // namespace

// Chosen is the furthest map that is open.
void StartPanel::Awake() {
  for (const auto& one : Data().mapInfoData)
    if (IsUnlocked(*one)) map.id = one->mapId;
  living = object().Add<FaceManager>();
  languages = LanguageManager::Instance->Languages;
  LanguageManager::Instance->onLanguageChanged.Add<&StartPanel::Show>(*this);
  Show();
}

void StartPanel::Show() {
  gold = PlayerSave::GetCurrency(Data().goldCurrency);
  kills = PlayerSave::GetScore();
  language = languages->first();
  for (const Language& one : *languages)
    if (one.LanguageID.compare(CurrentLanguage(), Qt::CaseInsensitive) == 0) language = one;
  ShowHeroes();
  ShowMaps();
}

void StartPanel::ShowHeroes() {
  QList<HeroCard> cards;
  for (const auto& one : Data().characterData) cards << CardOf(one);
  heroes = cards;

  const Asset<CharacterData> chosen = Data().GetCharacterData();
  hero = CardOf(chosen);
  QList<SkillCard> his;
  for (const auto& one : chosen->skills)
    his << SkillCard{Translate(one->skillNameTranslated, one->skillName), one->icon.name};
  skills = his;
  const Asset<SkillData> explained = chosen->skills.value(skill);
  skillText = explained ? Translate(explained->skillDescriptionTranslated, explained->skillDescription) : "";
}

void StartPanel::ShowMaps() {
  QList<MapCard> cards;
  for (const auto& one : Data().mapInfoData) {
    const QString before = cards.isEmpty() ? QString() : cards.last().name;
    cards << MapCard{.id = one->mapId,
                     .key = one.name(),
                     .name = Translate(one->mapNameTranslated, one->mapName),
                     .preview = one->mapPreviewImage.name,
                     .difficulty = one->difficultyRating,
                     .isWon = IsWon(*one),
                     .lock = IsUnlocked(*one) ? QString() : Tr("Win on {0} first", {before})};
    if (one->mapId == map.id) map = cards.last();
  }
  maps = cards;
}

void StartPanel::Update() {
  if (runOwner->IsLoading()) return;  // nobody sees it yet, or any more
  face = living->Expression();
  if (showsLanguages) {
    showsLanguages = !input->keys.Pressed(Qt::Key_Escape) && !IsGoldButtonKeyPressed();
    return;
  }
  if (const int step = StepOf(Qt::Key_Left, Qt::Key_Right)) ChooseHero(IdBeside(*heroes, hero, step));
  if (const int step = StepOf(Qt::Key_Up, Qt::Key_Down)) ChooseMap(IdBeside(*maps, map, step));
  if (IsGoldButtonKeyPressed()) Play();
}

void StartPanel::ChooseHero(int id) {
  Do([&] {
    if (!Data().GetCharacterDataById(id)) return;
    PlayerSave::SetSelectedCharacter(id);
    living->ChangeMouth(FaceManager::laugh, 1);
    skill = 0;
    ShowHeroes();
  });
}

void StartPanel::ExplainSkill(int index) {
  Do([&] {
    living->Talk(1.3f);
    skill = index;
    ShowHeroes();
  });
}

void StartPanel::ChooseMap(int id) {
  Do([&] {
    const auto wanted = Data().GetMapInfoDataById(id);
    if (!wanted || !IsUnlocked(*wanted)) return AudioManager::Singleton->PlayAudio("refused", "master");
    map.id = id;
    ShowMaps();
  });
}

void StartPanel::ShowLanguages(bool on) {
  Do([&] { showsLanguages = on; });
}

void StartPanel::ChooseLanguage(const QString& id) {
  Do([&] {
    showsLanguages = false;
    LanguageManager::Instance->SetLanguage(id);
  });
}

void StartPanel::Play() {
  Do([&] {
    if (!isCalling) GameManager::Singleton->StartGame(map.id);
  });
}

void StartPanel::PlayTogether() {
  Do([&] {
    if (!isCalling) CallOthers().Detach();
  });
}

Task<> StartPanel::CallOthers() {
  isCalling = true;
  refusal = QString();
  const std::string whyNot = co_await ::PlayTogether(Data().GetMapInfoDataById(map.id));
  if (whyNot.empty()) co_return;
  isCalling = false;
  refusal = whyNot == "No answer" ? Tr("Nobody answers") : Tr("The others can't take you along just now");
}

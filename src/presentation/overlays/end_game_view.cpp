#include "end_game_view.h"

#include "game_instance.h"
#include "gameplay_manager.h"
#include "language_manager.h"
#include "map_progress.h"
#include "overlay_keys.h"
#include "perk_card_labels.h"
#include "popup_text.h"
#include "portraits.h"
#include "run_endings.h"
#include "run_owner.h"
#include "run_scene.h"

using PopupText::Translate;

namespace {

constexpr double fallTime = .9;  // s

GameplayManager& Run() { return **GameplayManager::Singleton; }

}  // namespace

void EndGameView::Awake() {
  LanguageManager::Instance->onLanguageChanged.Add<&EndGameView::Write>(*this);
  openedAt = real().now;
}

void EndGameView::Show(bool hasWon, const Ref<CharacterEntity>& character, bool resultSaved,
                       const Asset<CharacterData>& heroFallback, int levelFallback) {
  won = hasWon;
  isRevealed |= won || !character || !character->IsDead();
  resultSent = resultSaved;
  hero = character ? character->characterData : heroFallback;
  map = GameInstance::Singleton->GetMapInfoDataById(runOwner->CurrentMapId());
  if (character && character->characterModel) {
    portrait = FigureOf(*character->characterModel);
  } else if (hero) {
    portrait = FigureOf(hero->characterModel);
  }
  level = character ? character->GetCurrentLevel() : std::max(1, levelFallback);
  elapsed = PopupText::Clock(Run().GetSurvivalTime() - Run().GetTimeRemaining());
  course = CourseOf(Run());
  kills = Run().GetMonstersKilled();
  gold = won ? Run().GetGainGold() : 0;
  firstClear = won && resultSaved && map && IsFirstClearPending(*map);
  revivesLeft = Fill("x{0}", {Run().reviveLimit});
  OfferNextRuns();
  SetBusy(false);
  Write();
}

void EndGameView::Write() {
  resultText = won ? Tr("Victory!") : Tr("Defeat");
  mapName = map ? Translate(map->mapNameTranslated, map->mapName) : QString();
  heroName = hero ? Translate(hero->characterNameTranslated, hero->characterName) : QString();
  heroLevelText = PerkCardLabels::Level(level);
  QList<RewardLine> lines;
  if (gold > 0 && resultSent) lines << GoldLine(gold);
  if (firstClear) lines << FirstClearLines(*map);
  rewards = lines;
  WriteNote();
}

void EndGameView::WriteNote() {
  if (!firstClear) {
    note = won ? QString() : Tr("Only a victory keeps the gold and the rewards.");
  } else if (IsFirstClearPending(*map)) {
    note = Tr("First clear! Claim these rewards in the lobby.");
  } else {
    note = Tr("First clear! These rewards are yours.");
  }
}

// Where several play, it is the master's to say, and he may leave.
void EndGameView::OfferNextRuns() {
  const Asset<MapInfoData> next = MapAfter(map);
  canPlayAgain = map && CanPlayAgain();
  canPlayNext = canPlayAgain && won && next && IsUnlocked(*next);
}

void EndGameView::Update() {
  if (canPlayAgain != CanPlayAgain()) OfferNextRuns();
  isRevealed |= real().now >= openedAt + fallTime;
  if (!isRevealed || !IsGoldButtonKeyPressed()) return;
  if (canRevive) return Revive();
  if (canPlayNext) return Next();
  canPlayAgain ? Again() : Leave();
}

void EndGameView::Revive() {
  Do([&] {
    if (canRevive && !busy) endings->Revive();
  });
}

void EndGameView::Again() {
  Do([&] {
    if (canPlayAgain && !std::exchange(busy, true)) PlayOn(map);
  });
}

void EndGameView::Next() {
  Do([&] {
    if (canPlayNext && !std::exchange(busy, true)) PlayOn(MapAfter(map));
  });
}

void EndGameView::Leave() {
  Do([&] {
    if (!std::exchange(busy, true)) endings->ReturnToMainMenu();
  });
}

#include "level_up_flow.h"

#include "event_bus.h"
#include "run_endings.h"
#include "run_screen.h"

namespace {

GameplayManager& Run() { return **GameplayManager::Singleton; }

bool IsAloneWith(UpgradeMode mode) { return !Run().IsRunnerActive() && Run().upgradeMode == mode; }

void RefreshSlots() {
  runScreen->UpdateSkillPerkUI();
  runScreen->UpdateStatPerkUI();
}

}  // namespace

void LevelUpFlow::Awake() {
  view = Open<PerkChoiceView>();
  view->done.Add<&LevelUpFlow::CloseChoicePowerUp>(*this);
}

void LevelUpFlow::OnEnable() { EventBus::Subscribe<&LevelUpFlow::OnExperience>(*this); }
void LevelUpFlow::OnDisable() { EventBus::Unsubscribe<&LevelUpFlow::OnExperience>(*this); }

void LevelUpFlow::OnDestroy() {
  if (view) Destroy(view->object());
}

bool LevelUpFlow::ShowsUpgradeButton() const {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  return hasHadPoints || (run && run->upgradeMode == UpgradeMode::UpgradeOnButtonClick);
}

void LevelUpFlow::OnExperience(const PlayerEXPChangeEvent& event) {
  if (!event.Target || event.Target != runScreen->GetCharacterEntity()) return;
  endHero = event.Target->characterData;
  endHeroLevel = event.NewLevel;
  if (event.NewLevel <= lastKnownLevel || std::exchange(lastKnownLevel, event.NewLevel) < 0) return;
  ++levelsToChoose;
  GrantPerkChoice();
}

void LevelUpFlow::GrantPerkChoice() {
  if (Run().upgradeMode == UpgradeMode::UpgradeRandom) return OnRandomChoicePowerUp();
  IsAloneWith(UpgradeMode::UpgradeOnLevelUp) ? Run().EnqueueLevelUp() : AddUpgradePoints();
}

void LevelUpFlow::AddUpgradePoints() {
  ++upgradeAmount;
  hasHadPoints = true;
}

void LevelUpFlow::OnClickToChoicePowerUp() {
  if (IsChoiceOpen()) return DismissPerkChoice();
  const Ref<RunEndings> endings = object().Find<RunEndings>();
  if (endings->IsPauseMenuOpen() || endings->IsEndScreenOpen() || Run().IsMatchFinished()) return;
  if (upgradeAmount < 1) return WriteLog(Log::Level::Info, LogName(), "No upgrades available to choose.");
  --upgradeAmount;
  if (!Run().IsRunnerActive()) Run().PauseGame();
  OnLevelUpChoicePowerUp();
}

void LevelUpFlow::OnLevelUpChoicePowerUp() {
  const Ref<RunEndings> endings = object().Find<RunEndings>();
  if (endings->IsEndScreenOpen()) return;
  endings->HidePauseMenu();
  const QList<PerkOffer> offers = Run().GetRandomPerks();
  view->isTreasure = levelsToChoose == 0;
  if (!offers.isEmpty()) return view->Show(runScreen->GetCharacterEntity(), offers, Run().IsRunnerActive());
  WriteLog(Log::Level::Info, LogName(), "[UIGameplay] No perk left to offer: level-up choice skipped.");
  upgradeAmount = 0;
  CloseChoicePowerUp();
}

void LevelUpFlow::OnRandomChoicePowerUp() {
  const QList<PerkOffer> offers = Run().GetRandomPerks();
  if (offers.isEmpty()) return WriteLog(Log::Level::Warning, LogName(), "No perks available to choose from.");
  PerkEntry(offers[game().random.Range(0, int(offers.size()) - 1)]).ApplyPerk();
  RefreshSlots();
}

void LevelUpFlow::CloseChoicePowerUp() {
  view->Hide();
  levelsToChoose = std::max(0, levelsToChoose - 1);
  RefreshSlots();
  if (IsAloneWith(UpgradeMode::UpgradeOnButtonClick)) Run().ResumeGame();
  if (IsAloneWith(UpgradeMode::UpgradeOnLevelUp)) Run().ConfirmLevelUpSelection();
}

void LevelUpFlow::DismissPerkChoice() {
  if (!IsChoiceOpen() || !Run().IsRunnerActive() || view->IsPicking()) return;
  ++upgradeAmount;
  ++levelsToChoose;  // closing takes it off
  view->PutAside();
  CloseChoicePowerUp();
}

void LevelUpFlow::ClosePerkChoiceForMatchEnd() { view->Hide(); }

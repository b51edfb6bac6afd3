#include "level_up_flow.h"

#include "event_bus.h"
#include "gameplay_manager.h"
#include "perk_choice.h"
#include "run_services.h"

void LevelUpFlow::OnEnable() { EventBus::Subscribe<&LevelUpFlow::OnExperience>(*this); }
void LevelUpFlow::OnDisable() { EventBus::Unsubscribe<&LevelUpFlow::OnExperience>(*this); }

bool LevelUpFlow::IsChoiceOpen() const { return !FindAll<PerkChoice>().empty(); }
bool LevelUpFlow::ShowsUpgradeButton() const { return upgradeAmount > 0; }

void LevelUpFlow::OnExperience(const PlayerEXPChangeEvent& event) {
  if (event.Target != runScreen->GetCharacterEntity() || event.NewLevel <= lastKnownLevel) return;
  if (std::exchange(lastKnownLevel, event.NewLevel) >= 0) GrantPerkChoice();
}

void LevelUpFlow::GrantPerkChoice() {
  GameplayManager& run = **GameplayManager::Singleton;
  const bool isNow = !run.IsRunnerActive() && run.upgradeMode == UpgradeMode::UpgradeOnLevelUp;
  isNow ? run.EnqueueLevelUp() : void(++upgradeAmount);
}

void LevelUpFlow::OnClickToChoicePowerUp() {
  if (upgradeAmount < 1 || IsChoiceOpen()) return;
  --upgradeAmount;
  OnLevelUpChoicePowerUp();
}

void LevelUpFlow::OnLevelUpChoicePowerUp() { Open<PerkChoice>(); }

void LevelUpFlow::ClosePerkChoiceForMatchEnd() {
  for (const auto& choice : FindAll<PerkChoice>()) Destroy(choice->object());
}

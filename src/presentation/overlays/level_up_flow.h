// How a level-up reaches the player. Alone, the run stands still and he picks a card at once, or keeps a point for
// later, or gets something by chance, as the run's `upgradeMode` says. Where several play nobody waits: each level
// is a point, spent when he likes. On the object of the in-run screen.
#pragma once
#include "component.h"
#include "run_events.h"

class LevelUpFlow : public Component {
 public:
  int upgradeAmount = 0;  // points that aren't spent yet

  bool IsChoiceOpen() const;
  bool ShowsUpgradeButton() const;
  bool CanClickUpgradeButton() const { return upgradeAmount > 0 || IsChoiceOpen(); }

  void GrantPerkChoice();         // what a level brings
  void OnClickToChoicePowerUp();  // the upgrade button
  void OnLevelUpChoicePowerUp();  // shows the cards
  void ClosePerkChoiceForMatchEnd();

  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnExperience(const PlayerEXPChangeEvent& event);

  int lastKnownLevel = -1;
};

// Every hero has a bounty in stars, which grows by one with each kill, up to a limit, until the hero dies. Killing
// a hero scores its bounty for the killer's team.
#pragma once
#include "match_mode.h"

class StarHuntGameplayManager : public MatchMode {
 public:
  int GetBounty(const CharacterEntity& hero) const;

  void OnKill(CharacterEntity& killer, CharacterEntity& victim) override;
  bool IsWinPlausible(int) const override { return IsTimeUpPlausible(); }

  QString Color() const override { return "#ffdb4d"; }
  QString BuildRulesSummary() const override;
  QString ResultSummary(const MatchResult& result) const override;

  void Update() override;
};

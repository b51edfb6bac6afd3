// A free-for-all without revival: the last hero wins. The safe zone drives heroes together.
#pragma once
#include "match_mode.h"

class SafeZoneController;

class BattleRoyale : public MatchMode {
 public:
  void OnKill(CharacterEntity& killer, CharacterEntity& victim) override;
  std::optional<int> EarlyWinner() const override;
  bool IsWinPlausible(int team) const override;
  std::optional<int> RevivalDelay(const CharacterEntity&) const override { return {}; }
  std::optional<Vector3> DestinationFor(const CharacterEntity& bot) const override;
  bool IsDestinationUrgent(const CharacterEntity& bot) const override;

  QString Color() const override { return "#ff5c66"; }
  QString BuildRulesSummary() const override;
  bool HasScores() const override { return false; }
  QString ResultSummary(const MatchResult& result) const override;

  void Awake() override;

 private:
  static Ref<SafeZoneController> Zone();
};

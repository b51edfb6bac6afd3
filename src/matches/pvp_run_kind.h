// The `RunKind` of a PvP match. It asks `PvpSync`. `HasTeams()` is false until the countdown begins.
#pragma once
#include "default_pvp_run_kind.h"

class PvpRunKind : public DefaultPvpRunKind {
 public:
  bool IsWaitingForStart() const override;
  bool HasTeams() const override;
  bool HasTeammates() const override;
  float DamageFactor(const Ref<GameObject>& attacker, const CharacterEntity& victim) const override;
  std::vector<Ref<GameObject>> MinionsOfAllTeams() const override;
  std::vector<Ref<GameObject>> BuildingsOfAllTeams() const override;
  int MaxPlausibleHeroGold() const override;
  int MaxPlausibleHeroLevel() const override;
  int GetTeamScore(int team) const override;
  void SetTeamScore(int team, int value) override;
  std::optional<QString> MatchName() const override;
  int SecondsLasted() const override;
  int Kills() const override;
  void ShowAborted() override;
  bool VictoryEarnsRewards() const override;
};

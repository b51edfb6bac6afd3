// Base class of `PvpRunKind`, the `RunKind` of matches.
#pragma once
#include <map>

#include "component.h"
#include "run_kind.h"

class DefaultPvpRunKind : public Component, public RunKind {
 public:
  bool IsPvp() const override { return true; }
  bool TeamsFight() const override { return true; }
  bool HasTeammates() const override { return HasTeams(); }
  bool HasMonsters() const override { return false; }
  bool HandlesAvatarDeath() const override { return true; }
  bool HasPersonalLoot() const override { return true; }
  int GetTeamScore(int team) const override { return scores.contains(team) ? scores.at(team) : 0; }
  void SetTeamScore(int team, int value) override { scores[team] = value; }
  std::optional<QString> MatchName() const override { return QString(); }
  bool HasOwnResultScreen() const override { return true; }

  void Awake() override { *runKind = *this; }

 private:
  std::map<int, int> scores;
};

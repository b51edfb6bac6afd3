// The match with lanes: minions march, towers guard the way, and who breaks the other team's nexus has won.
#pragma once
#include "match_mode.h"

class MinionEntity;
class TowerEntity;

class MobaGameplayManager : public MatchMode {
 public:
  void Begin() override;
  std::optional<int> SecondsDown(const CharacterEntity& hero) const override;  // longer with each level
  int Winner() const override { return -1; }                                   // nobody has broken a nexus
  std::vector<Ref<GameObject>> Minions() const override;
  std::vector<Ref<GameObject>> Towers() const override;
  std::optional<Vector3> WayOf(const CharacterEntity& bot) const override;
  bool IsWayUrgent(const CharacterEntity& bot) const override;

  // Each lane falls from the outside in, the nexus last.
  bool IsTowerUnlocked(int lane, const TowerEntity& tower) const;
  bool IsNextOfItsTeam(const TowerEntity& tower) const;  // whatever the lane

  void Start() override;
  void Update() override;

 private:
  struct Guard {
    Ref<TowerEntity> tower;
    bool isCounted = false;  // it has fallen, and everybody here knows
  };

  void SortTowers();
  Ref<TowerEntity> GoalOf(const CharacterEntity& bot) const;
  bool IsCovered(const TowerEntity& tower) const;
  void CountFallen();
  void OnTowerDestroyed(const TowerEntity& tower);
  Task<> SendWave(int lane);
  void SpawnMinion(int lane, int team, bool isRanged) const;

  std::vector<Guard> guards;
  std::optional<double> begun;  // s of the match
  int waves = 0;                // that were due so far
};

// What a monster is worth, and what becomes of it when it falls: its authority hands gold, experience and the kill
// to the run, and takes the body away.
#pragma once
#include "monster_data.h"
#include "network.h"
#include "run_monsters.h"

class MonsterHealth;
class MonsterMovementComponent;

class BaseMonsterEntity : public NetworkComponent, public RunMonster {
  void TryConfigureReplica();

 public:
  static constexpr float SCATTER_RADIUS = 1.2f;  // m round the body, where what it leaves lies

  Asset<MonsterData> data;  // by its template
  int goldValue = 1, xpValue = 1;
  Ref<MonsterHealth> HealthComponent;
  Ref<MonsterMovementComponent> MovementComponent;

  Property<int> NetGold{this}, NetXp{this};
  Property<bool, &BaseMonsterEntity::TryConfigureReplica> NetConfigured{this};

  void StartConfigureMonster(int gold, int xp) override;
  bool IsFinalBoss() const override { return data->isFinalBoss; }
  bool IsMonsterAuthority() const { return HasAuthority(); }

  const Template* GoldDropPrefab() const;  // none: it has none
  const Template* ExpDropPrefab() const;
  static Vector3 ScatterAround(Vector3 center);

  void Awake() override;
  void OnEnable() override;
  void OnSpawned() override;
  void OnDisable() override;

 protected:
  virtual void HandleDeath();
  Task<> LeaveAfter(float seconds, Stop);  // a frame at least

 private:
  bool TryDrop(bool isGold, int amount);

  bool replicaConfigured = false;
};

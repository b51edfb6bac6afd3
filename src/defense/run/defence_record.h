// What a defence leaves for the account: what quests count, and how the core fared.
#pragma once
#include "component.h"
#include "defence_account.h"

class MonsterEntity;

class DefenceRecord : public Component, public DefenceAccount {
 public:
  int Stars() const;  // 3: the core was never hurt; 2: it is whole again; 1: it isn't

  int NightsSurvived() const override;
  int StructuresBuilt() const override;
  int YolkCollected() const override;
  int BossesDefeated() const override { return bosses; }

  void Awake() override;

 private:
  void OnMonsterDied(const Ref<MonsterEntity>& monster);

  int bosses = 0;
};

// Leaves a curse (`DeathCurse`) behind when its monster dies.
#pragma once
#include "confusion_burst.h"
#include "enemy_data.h"

class CurseOnDeath : public Component {
 public:
  DeathCurse data;  // from `EnemyData::lastCurse`

  void OnEnable() override {
    object().Find<MonsterEntity>()->OnMonsterDeath.Add<&CurseOnDeath::LeaveCurse>(*this);
  }

 private:
  void LeaveCurse() {
    const Ref<GameObject> curse = GameObject::CreateInactive("curse");
    const auto burst = curse->Add<ConfusionBurst>();
    burst->radius = data.radius;
    burst->seconds = data.seconds;
    curse->ActivateAt(object().Position());
    Destroy(curse);
  }
};

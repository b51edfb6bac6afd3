// When its monster dies, the monsters around it attack each other for a while (`ConfuseMonstersOnDeathData`).
#pragma once
#include "confusion_burst.h"
#include "enemy_data.h"

class ConfuseMonstersOnDeath : public Component {
 public:
  ConfuseMonstersOnDeathData data;  // from `EnemyData::lastCurse`

  void OnEnable() override {
    object().Find<MonsterEntity>()->OnMonsterDeath.Add<&ConfuseMonstersOnDeath::LeaveCurse>(*this);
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

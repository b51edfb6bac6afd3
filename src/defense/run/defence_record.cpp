#include "defence_record.h"

#include "build_controller.h"
#include "chest_rolls.h"
#include "day_night_cycle.h"
#include "incubator_core.h"
#include "monster_entity.h"
#include "run_resources.h"

void DefenceRecord::Awake() {
  *defenceAccount = *this;
  MonsterEntity::KorvathDied->Add<&DefenceRecord::OnMonsterDied>(*this);
}

void DefenceRecord::OnMonsterDied(const Ref<MonsterEntity>& monster) {
  bosses += monster->IsBoss() || monster->IsFinalBoss();
}

int DefenceRecord::Stars() const {
  constexpr float hair = .01f;
  const Ref<IncubatorCore>& core = *IncubatorCore::Active;
  return ChestRolls::StarsFromCore(core->EverDamaged, core->Health.Current() < core->Health.Max() - hair);
}

int DefenceRecord::NightsSurvived() const {
  const Ref<DayNightCycle>& cycle = *DayNightCycle::Active;
  return cycle && cycle->State ? cycle->State->NightsSurvived() : 0;
}

int DefenceRecord::StructuresBuilt() const {
  const Ref<BuildController>& building = *BuildController::Active;
  return building ? building->BuiltCount() : 0;
}

int DefenceRecord::YolkCollected() const {
  const Ref<RunResources>& purse = *RunResources::Active;
  return purse ? purse->Wallet.YemaGained() : 0;
}

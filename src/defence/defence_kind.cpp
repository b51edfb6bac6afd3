#include "defence_kind.h"

#include "avatar_respawn.h"
#include "core_chests.h"
#include "core_skins.h"
#include "day_night_cycle.h"
#include "defence_scene.h"
#include "incubator_core.h"
#include "language_manager.h"
#include "placed_structure.h"
#include "producer.h"
#include "resource_collector.h"
#include "spawn_bush.h"

namespace {

// None that one could open: whoever has every look isn't sent home for nothing.
int CoreChestsWon() {
  if (CoreSkins::HasAll()) return 0;
  const std::optional<DayNightState>& state = Cycle().State;
  return state->IsOver() ? CoreChests::ForRun(state->NightsSurvived(), Cycle().Phase() == CyclePhase::Victory) : 0;
}

}  // namespace

bool DefenceKind::Begin() {
  if (map) OpenBase(*map);
  return map.has_value();
}

// Out of a bush, where one is near.
void DefenceKind::OnMonsterComes(Vector3 place) {
  constexpr float reach = 1.2f;  // m
  SpawnBush::Rustle(place, reach);
}

bool DefenceKind::HandlesAvatarDeath() const { return bool(*AvatarRespawn::Active); }

int DefenceKind::SecondsLasted() const { return Cycle().SecondsLasted(); }
int DefenceKind::GoldFound() const { return (*ResourceCollector::Active)->GoldCollected; }

bool DefenceKind::HasFallen() const {
  const Ref<IncubatorCore>& core = *IncubatorCore::Active;
  return core && !core->IsAlive();
}

QString DefenceKind::ResultNote(bool won) const {
  if (const int chests = CoreChestsWon(); chests > 0)
    return Tr("Core chests earned: {0}. They're waiting at Home.", {chests});
  if (won || (Producer::AnyMakes(RunResource::Yema) && Producer::AnyMakes(RunResource::Chatarra))) return {};
  return Tr("Build yolk presses and a scrap mill early: they pay for your turrets.");
}

QString DefenceKind::Advice() const {
  constexpr int fewTurrets = 2;  // ruins count too: he knows how to build
  const auto all = PlacedStructure::All();
  const auto turrets = std::ranges::count_if(all, [](const auto& one) { return one->IsTurret(); });
  return turrets < fewTurrets ? Tr("Build turrets by day: they fight for you all night.") : QString();
}

// What its nights have brought is booked like that of a core that falls.
void DefenceKind::GiveUp() {
  if (Cycle().State) Cycle().State->CoreDestroyed();
}

#include "run_day.h"

#include "audio_manager.h"
#include "event_bus.h"
#include "gameplay_manager.h"
#include "monster_health.h"
#include "sky.h"

namespace {

constexpr float fullCrowd = 150;  // monsters that make the music as wild as it gets

// From the day through a long night to the dawn.
Daylight LightAt(float part) {
  const struct {
    float part;
    const Daylight& light;
  } hours[] = {{0, times::day},      {.32f, times::day},   {.45f, times::dusk},
               {.56f, times::night}, {.88f, times::night}, {1, times::dawn}};
  const auto next = std::ranges::find_if(hours, [=](const auto& hour) { return hour.part > part; });
  if (next == std::begin(hours)) return next->light;
  const auto& before = *std::prev(next);
  if (next == std::end(hours)) return before.light;
  return Between(before.light, next->light, (part - before.part) / (next->part - before.part));
}

}  // namespace

void RunDay::OnEnable() {
  EventBus::Subscribe<&RunDay::OnTick>(*this);
  sky->Turn(LightAt(plan->firstLight));
  AudioManager::Singleton->PlayAmbientAudio("fight-light");
}

void RunDay::OnDisable() { EventBus::Unsubscribe<&RunDay::OnTick>(*this); }

void RunDay::Update() {
  const GameplayManager& run = **GameplayManager::Singleton;
  sounds->tension = std::min(1.f, float(run.ActiveMonstersList.size()) / fullCrowd);
}

void RunDay::OnTick(const GameTimerTickEvent& event) {
  const int passed = plan->survivalTime - event.SecondsElapsed;
  const float part = float(passed) / float(plan->survivalTime);
  sky->Turn(LightAt(plan->firstLight + (1 - plan->firstLight) * part), 1);
  if (event.SecondsElapsed > 0 || plan->winCondition != WinCondition::SurvivalTime) return;
  AudioManager::Singleton->PlayAudio("dawn", "master");
  for (const Ref<MonsterHealth>& monster : FindAll<MonsterHealth>())
    if (monster->HasAuthority()) monster->ReceiveDamage(monster->MaxHp(), false);
}

#include "night_side.h"

#include <cmath>

#include "day_night_cycle.h"
#include "gameplay_manager.h"
#include "spawn_bush.h"
#include "spawn_points.h"

void NightSide::Awake() { Cycle().PhaseChanged.Add<&NightSide::OnPhaseChanged>(*this); }

// Each day another one. Areas that stand in the run's list several times are drawn more often.
void NightSide::OnPhaseChanged(CyclePhase, CyclePhase to) {
  if (to != CyclePhase::Day || Cycle().Night() < firstNight) return;
  constexpr float apart = 25;  // m
  const auto all = FindAll<SpawnPoints>();
  const auto isWithin = [](Vector3 place, float distance) {
    return [=](const Ref<SpawnPoints>& one) { return FlatDistance(one->object().Position(), place) <= distance; };
  };
  auto others = all;
  if (middle) std::erase_if(others, isWithin(*middle, apart));
  if (others.empty()) return;
  middle = others[std::size_t(game().random.Range(0, int(others.size()) - 1))]->object().Position();

  const auto isThere = isWithin(*middle, reach);
  const float there = float(std::ranges::count_if(all, isThere)), elsewhere = float(all.size()) - there;
  const auto times = std::size_t(std::max(1l, std::lround(share / (1 - share) * elsewhere / there)));
  std::vector<Ref<SpawnArea>>& drawn = (*GameplayManager::Singleton)->spawnPointsList;
  drawn.clear();
  for (const Ref<SpawnPoints>& one : all) drawn.insert(drawn.end(), isThere(one) ? times : 1, one);
}

int NightSide::Expected() const {
  int sum = 0;
  if (const NightWave* const wave = Cycle().WaveFor(Cycle().Night()))
    for (const NightSpawn& one : wave->spawns) sum += one.count;
  return int(std::lround(share * float(sum)));
}

void NightSide::Update() {
  constexpr double every = 2.2;  // s
  if (!middle || Cycle().Phase() != CyclePhase::Day || match().now < nextRustle) return;
  nextRustle = match().now + every;
  SpawnBush::Rustle(*middle, 1);
}

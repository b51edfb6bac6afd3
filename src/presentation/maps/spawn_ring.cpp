#include "spawn_ring.h"

#include <algorithm>
#include <cmath>

#include "game.h"
#include "gameplay_manager.h"

namespace {

constexpr double ringInterval = .2;  // s
constexpr float leeway = 1;          // m that an area may be pushed in from the edge before it changes sides
constexpr float widestObstacle = 6;  // m

float Beside(float hero, float away, float edge) {
  return std::clamp(std::abs(hero + away) < edge + leeway ? hero + away : hero - away, -edge, edge);
}

}  // namespace

void SpawnRing::Update() {
  if (game().match.now < due) return;
  due = game().match.now + ringInterval;
  std::vector<Ref<GameObject>> heroes = GameplayManager::Singleton->ActiveCharactersList;
  std::erase_if(heroes, [](const Ref<GameObject>& hero) { return !hero; });
  for (size_t i = 0; i < areas.size() && !heroes.empty(); ++i) {
    const Vector3 hero = heroes[i % heroes.size()]->Position(), away = areas[i].fromHero;
    const Vector3 place{Beside(hero.x, away.x, corner.x), 0, Beside(hero.z, away.z, corner.z)};
    if (const auto spot = game().crowd.mesh->Nearest(place, widestObstacle))
      areas[i].object->MoveTo(spot.position);
  }
}

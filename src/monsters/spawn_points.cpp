#include "spawn_points.h"

#include "game.h"

Vector3 SpawnPoints::GetRandomSpawnPoint() const {
  constexpr int tries = 31;
  const auto& mesh = game().crowd.mesh;
  const Vector3 middle = object().Position();
  for (int i = 0; i < tries; ++i) {
    const Vector3 offset = game().random.InBall() * radius;
    const Vector3 position = middle + Flat(offset);
    if (!mesh) return position;
    if (const NavigationMesh::Spot spot = mesh->Nearest(position, radius)) return spot.position;
  }
  WriteLog(Log::Level::Warning, LogName(), "Could not find a valid spawn point within the radius.");
  return middle;
}

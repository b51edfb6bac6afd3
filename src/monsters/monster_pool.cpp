#include "monster_pool.h"

#include "network.h"

void MonsterPool::Awake() {
  if (*Instance) return Destroy(object());
  *Instance = *this;
  *monsterSource = *this;
}

Task<Ref<GameObject>> MonsterPool::Spawn(const Template* what, Vector3 position, Rotation rotation) {
  co_return co_await ::Spawn(*what, position, rotation);
}

void MonsterPool::Release(const Ref<GameObject>& monster) {
  const Ref<NetworkObject> shared = monster ? monster->Find<NetworkObject>() : Ref<NetworkObject>();
  if (shared && (!shared->id || shared->authority == runner->self)) Despawn(monster);
}

Vector3 SpawnPoints::GetRandomSpawnPoint() const {
  constexpr int tries = 31;
  const auto& mesh = game().crowd.mesh;
  const Vector3 middle = object().Position();
  for (int i = 0; i < tries; ++i) {
    const Vector3 place = middle + game().random.InDisc() * radius;
    if (!mesh) return place;
    if (const NavigationMesh::Spot spot = mesh->Nearest(place, radius)) return spot.position;
  }
  WriteLog(Log::Level::Warning, LogName(), "Could not find a valid spawn point within the radius.");
  return middle;
}

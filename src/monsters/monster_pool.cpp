#include "monster_pool.h"

#include "network.h"

void MonsterPool::Awake() {
  if (*Instance) return Destroy(object());
  *Instance = *this;
  *monsterFactory = *this;
}

Task<Ref<GameObject>> MonsterPool::Spawn(const Prefab* prefab, Vector3 position, Rotation rotation) {
  return Spawn(prefab, position, rotation, true);
}

Task<Ref<GameObject>> MonsterPool::Spawn(const Prefab* prefab, Vector3 position, Rotation rotation,
                                         bool isNetworked) {
  if (isNetworked && networkSession->IsRunning() && networkSession->IsMaster())
    co_return co_await ::Spawn(*prefab, position, rotation);
  co_await NextFrame();
  co_return SpawnLocal(*prefab, position, rotation);
}

Ref<GameObject> MonsterPool::SpawnLocal(const Prefab& prefab, Vector3 position, Rotation rotation) {
  const Ref<GameObject> monster = idleMonsters.TakeOrCreate(prefab, position, rotation);
  createdMonsters.try_emplace(monster->number, monster);
  return monster;
}

void MonsterPool::Release(const Ref<GameObject>& monster) {
  if (!monster) return;
  const Ref<NetworkObject> shared = monster->Find<NetworkObject>();
  if (!shared || !shared->isSpawned) return ReleaseLocal(monster);
  if (!shared->id || shared->authority == networkSession->self) Despawn(monster);
}

void MonsterPool::ReleaseLocal(const Ref<GameObject>& monster) {
  if (createdMonsters.contains(monster->number)) return idleMonsters.Release(monster);
  WriteLog(Log::Level::Warning, LogName(),
           "[MonsterPool] Instance “" + monster->name + "” was not created by this pool — destroying.");
  Destroy(monster);
}

void MonsterPool::DestroyPool() {
  for (const auto& [number, monster] : createdMonsters)
    if (monster && !monster->IsActive()) Destroy(monster);
  std::erase_if(createdMonsters, [](const auto& entry) { return !entry.second; });
}

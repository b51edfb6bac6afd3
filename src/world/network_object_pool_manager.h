// Pools for a whole program, emptied with each change of scene: of local objects, which it sorts into a folder for
// each category, and of shared ones, for a game that takes it as its provider:
//   networkObjects->provider = NetworkObjectPoolManager::Instance->Provider();
#pragma once
#include <map>
#include <memory>

#include "network_objects.h"

enum class PoolCategory {
  None = 0,
  Heroes = 10,
  Enemies = 20,
  Projectiles = 30,
  Pickups = 40,
  VFX = 50,
  Misc = 100,
  Drop = 101,
  Environment = 102,
  UI_World = 103
};

class NetworkObjectPoolManager : public Component {
 public:
  static inline const PerGame<Ref<NetworkObjectPoolManager>> Instance;

  bool organizeHierarchy = true;  // if not, objects hang on nothing

  Ref<GameObject> SpawnLocal(const Template* prefab, PoolCategory category, Vector3 position,
                             Rotation rotation = {});
  void ReturnLocal(const Ref<GameObject>& instance, const Template& originalPrefab, PoolCategory category);
  void ReturnLocal(const Ref<GameObject>& instance, PoolCategory category);       // only hides it
  Task<> PreloadAsync(const Template* prefab, int count, PoolCategory category);  // ten in a frame
  void ResetPools();

  std::unique_ptr<ObjectProvider> Provider();
  Ref<GameObject> AcquireInstance(const Template& prefab);  // an inactive one
  void ReleaseInstance(const Ref<GameObject>& instance);    // destroys one that it hasn't handed out

  void Awake() override;

 private:
  void BuildHierarchy();
  Ref<GameObject> FolderOf(PoolCategory category) const;

  Pool localPools, networkPools;
  std::map<int, Ref<GameObject>> kept;  // all that came into a pool or out of the shared one, by their numbers
  Ref<GameObject> rootNet, rootLocal;
  std::map<PoolCategory, Ref<GameObject>> categoryFolders;
};

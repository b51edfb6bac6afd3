// Where the monsters of a run come from and go to: whoever falls is used again. In a session the network brings
// them to all peers, and the master has the say about them.
#pragma once
#include <map>

#include "run_monsters.h"

class MonsterPool : public Component, public MonsterSource {
 public:
  static inline const PerGame<Ref<MonsterPool>> Instance;

  // Whoever asks configures it. One that is only here comes in the next frame.
  Task<Ref<GameObject>> Spawn(const Template* what, Vector3 position, Rotation rotation) override;
  Task<Ref<GameObject>> Spawn(const Template* what, Vector3 position, Rotation rotation, bool network);
  Ref<GameObject> SpawnLocal(const Template& what, Vector3 position, Rotation rotation = {});

  void Release(const Ref<GameObject>& monster);  // destroys one that isn't out of this pool
  void DestroyPool() override;

  void Awake() override;

 private:
  void ReleaseLocal(const Ref<GameObject>& monster);

  Pool idle;
  std::map<int, Ref<GameObject>> made;  // here alone, whether they are out or not; by their numbers
};

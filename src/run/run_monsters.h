// What a run needs of its monsters, which come later in the map.
#pragma once
#include "provided.h"
#include "run_settings.h"
#include "task.h"
#include "template.h"

// One of them. It stands on the object that a template of monsters makes.
class RunMonster {
 public:
  virtual ~RunMonster() = default;
  virtual void StartConfigureMonster(int gold, int xp) = 0;  // begins a new life; so much it pays when it dies
  virtual bool IsFinalBoss() const = 0;
  virtual bool HasFallen() const { return false; }  // its body may lie there for a while
};

// Where they come from.
struct MonsterSource {
  virtual ~MonsterSource() = default;
  virtual Task<> PreloadAsync(QList<Wave>) { co_return; }
  virtual Task<Ref<GameObject>> Spawn(const Template*, Vector3, Rotation) { co_return Ref<GameObject>(); }
  virtual void DestroyPool() {}  // those that wait to be used again
};
inline const PerGame<Provided<MonsterSource>> monsterSource;

// A place of the map where they appear.
class SpawnArea {
 public:
  virtual ~SpawnArea() = default;
  virtual Vector3 GetRandomSpawnPoint() const = 0;
};

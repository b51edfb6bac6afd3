// All drops of a scene: those that lie about, and those that wait to be used again. One that lies costs a
// comparison a frame.
#pragma once
#include "drop_entity.h"
#include "events.h"

class DropPool : public Component {
 public:
  struct Entry {
    Vector3 place;
    bool isAstir;      // has something to do, however far the hero is
    DropEntity* drop;  // takes itself out before it goes
  };

  static Ref<DropPool> Instance();  // the scene's; made when it is first needed

  // Without a number, the drop makes one of its place.
  static Ref<DropEntity> Spawn(const Template& drop, Vector3 position, Rotation rotation = {});
  static Ref<DropEntity> Spawn(const Template& drop, Vector3 position, int dropId, Rotation rotation = {});
  static void Release(const Ref<DropEntity>& drop);  // destroys one that isn't out of this pool

  Event<Ref<DropEntity>, Ref<CharacterEntity>> collected;  // by this player's hero
  const std::vector<Entry>& Out() const { return out; }

  void Awake() override;
  void Update() override;

 private:
  friend class DropEntity;

  void Add(DropEntity& drop);
  void Remove(DropEntity& drop);
  void Stir(const DropEntity& drop);  // it has moved, or is about to
  void RefreshTarget();
  void MeetDropsNear(CharacterEntity& hero);
  void Move(DropEntity& drop);

  Pool idle;
  std::vector<Entry> out;
  std::vector<Ref<DropEntity>> due;          // of this frame
  std::vector<Ref<CharacterEntity>> heroes;  // this player's, or all while that isn't known
  bool isTargetLocal = false;
  double nextTargetRefresh = 0;  // s of game time
};

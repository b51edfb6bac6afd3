// Vines that hold a monster. They know who has just been bound, so that several turrets don't waste theirs on the
// same one.
#pragma once
#include "drawable.h"

class MonsterEntity;

class VineBind : public Drawable {
 public:
  static void Play(MonsterEntity& target, float seconds);
  static bool RecentlyBound(const MonsterEntity& target, float grace);  // s since it came free
  static bool IsBound(const MonsterEntity& target) { return RecentlyBound(target, 0); }

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  Ref<MonsterEntity> target;
  double begun = 0, endsAt = 0;  // s of the match
  float size = 1;
};

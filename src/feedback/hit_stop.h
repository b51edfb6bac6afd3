// Time, or those who are in it, stands still for a moment: a hit gets weight.
#pragma once
#include "game.h"

class HitStop {
 public:
  static inline const PerGame<HitStop> Instance;
  static bool IsFreezing() { return bool(Instance->global); }

  HitStop();

  void PlayGlobal(float duration, float scale);                  // s of real time; the last one counts
  void PlayLocal(const Ref<GameObject>& entity, float seconds);  // only its movements, not its deeds

 private:
  struct Frozen {
    Ref<GameObject> entity;
    double until;  // s of real time
  };
  void Step();

  TimeScale::Wish global;
  double globalUntil = 0;  // s of real time
  std::vector<Frozen> frozen;
};

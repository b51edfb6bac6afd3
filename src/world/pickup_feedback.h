// What a player hears and sees of what he collects from the pool beside this. Gems in a row climb a scale, at a
// pace that the ear can follow, however many come.
#pragma once
#include "drop_entity.h"

class PickupFeedback : public Component {
 public:
  void OnEnable() override;

 private:
  struct Run {             // of pickups of one kind
    double lastAt = -1e9;  // s of real time: the last note
    int notes = 0;

    std::optional<int> NextNote(double now, double gap);
  };

  void OnCollected(const Ref<DropEntity>& drop, const Ref<CharacterEntity>& hero);

  Run gems, coins;
};

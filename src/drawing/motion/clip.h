// A movement with a name: a formula that gives the pose at each moment, for figures of every build.
#pragma once
#include <span>
#include <string_view>

#include "motion.h"

struct Clip {
  enum class Pace { Once, Loop, Steps };  // Steps: a loop of two steps, as quick as the figure walks
  struct Event {
    float at;  // share of its length
    std::string_view name;
  };

  std::string_view name;
  float seconds;  // how long it lasts; one step's length at a pace of one step a second
  Pace pace;
  void (*shape)(const Figure& figure, float t, Pose& pose);  // `t` goes from 0 to 1; `pose` comes at rest
  std::array<Event, 2> events = {};  // told by clips that play once; those without a name don't count

  bool Repeats() const { return pace != Pace::Once; }
  float SecondsFor(const Figure& figure) const {
    return pace == Pace::Steps ? seconds / figure.manner.steps : seconds;
  }
};

// After the end a clip that plays once stays as it is.
Pose PoseAt(const Clip& clip, const Figure& figure, float seconds);

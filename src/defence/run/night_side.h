// From which side most of a night's rotten ones walk in. It is known all day before, so one can build against
// them: a bush stirs there, and a sign at the edge of the picture points to it.
#pragma once
#include <optional>

#include "component.h"
#include "day_night_state.h"
#include "per_game.h"
#include "vector.h"

class NightSide : public Component {
 public:
  static inline const PerGame<Ref<NightSide>> Active;

  static constexpr int firstNight = 2;                             // before it they come from everywhere
  static constexpr float share = 2.f / 3;                          // of the night, that comes from there,
  static constexpr float reach = 18;                               // m: out of areas no further from its middle
  const std::optional<Vector3>& Middle() const { return middle; }  // none: they come from everywhere
  int Expected() const;                                            // so many will come from there

  void Awake() override;
  void OnEnable() override { *Active = this; }
  void Update() override;

 private:
  void OnPhaseChanged(CyclePhase from, CyclePhase to);

  std::optional<Vector3> middle;
  double nextRustle = 0;  // s of the match
};

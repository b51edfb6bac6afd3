// The view from above while one builds: nearer than the whole building ground, so that a tower is larger than a
// thumb. It takes the camera from the one that follows the hero, and gives it back.
#pragma once
#include "build_overview.h"
#include "component.h"
#include "per_game.h"
#include "vector.h"

class BuildOverviewCamera : public Component {
 public:
  static inline const PerGame<Ref<BuildOverviewCamera>> Active;

  void Zoom(float factor);  // above 1: more is seen
  void Pan(Vector3 way);
  bool IsOverview() const { return isOverview; }

  void OnEnable() override { *Active = this; }
  void LateUpdate() override;

 private:
  struct View {
    float height, pitch;  // m of the picture, degrees
    Vector3 middle;
  };

  void Begin();
  void End();
  void FollowHeld();
  View Wanted() const;

  bool isOverview = false;
  float blend = 1;
  View usual{}, from{};
  float zoom = .55f;
  GroundPoint pan;                        // from the core
  std::vector<Ref<Component>> followers;  // switched off meanwhile
};

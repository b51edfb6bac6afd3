// The view from above while one builds: nearer than the whole building ground, so that a tower is larger than a
// thumb.
#pragma once
#include "base_camera.h"
#include "build_overview.h"

class BuildOverviewCamera : public BaseView {
 public:
  static inline const PerGame<Ref<BuildOverviewCamera>> Active;

  void Zoom(float factor);  // above 1: more is seen
  void Pan(Vector3 way);

  bool IsWanted() const override;
  float BlendSeconds() const override { return BuildOverview::BlendSeconds; }
  void Begin(const CameraPose& now) override;
  CameraPose Next(const CameraPose& usual) override;

  void OnEnable() override { *Active = *this; }

 private:
  void FollowHeld();

  float zoom = .55f;
  GroundPoint pan;  // from the core
};

// Circles the core while somebody speaks, while the run is paused, and when it is over.
#pragma once
#include <memory>

#include "base_camera.h"

class CoreOrbitCamera : public BaseView {
 public:
  static inline const PerGame<Ref<CoreOrbitCamera>> Active;

  // It circles for as long as anybody keeps one:
  //   orbit = CoreOrbitCamera::Request();  …  orbit = {};
  // The core stands at this share of the picture's width, beside what covers the rest. Where no base is defended
  // nothing happens.
  using Orbit = std::shared_ptr<const float>;
  [[nodiscard]] static Orbit Request(float place = .5f);

  bool IsOrbiting() const { return IsWanted(); }

  bool IsWanted() const override;
  float BlendSeconds() const override;
  void Begin(const CameraPose& now) override { yaw = now.yaw; }
  CameraPose Next(const CameraPose& usual) override;

  void OnEnable() override { *Active = *this; }

 private:
  float PlaceOfCore() const;  // as the last one wants it

  std::vector<std::weak_ptr<const float>> orbits;
  float yaw = 0, place = .5f;
};

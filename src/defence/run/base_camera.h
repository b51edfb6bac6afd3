// Who shows the base. Usually the camera follows the hero; some want to show it their own way for a while, and the
// first of them that does is given the camera. It passes from one to the next without a jump, also while time
// stands.
#pragma once
#include <vector>

#include "component.h"
#include "game.h"
#include "per_game.h"
#include "vector.h"

struct CameraPose {
  float height, pitch, yaw;  // m of the picture, degrees
  Vector3 middle;            // that it looks at
};

class BaseView : public Component {
 public:
  virtual bool IsWanted() const = 0;
  virtual float BlendSeconds() const = 0;  // to it and back, of real time
  virtual void Begin(const CameraPose& /*now*/) {}
  virtual CameraPose Next(const CameraPose& usual) = 0;  // once a frame while it is shown
};

class BaseCamera : public Component {
 public:
  static inline const PerGame<Ref<BaseCamera>> Active;

  CameraPose Usual() const;  // that follows the hero, as near as the player likes it

  void Awake() override;
  void LateUpdate() override;

 private:
  CameraPose Now() const;
  Ref<BaseView> Wanted() const;
  void Turn(const Ref<BaseView>& next);
  void KeepPause();
  void Take(const CameraPose& pose);
  void Show();

  float height = 0, pitch = 0;  // as the map has them
  float nearness = 1;           // share of that height
  Ref<BaseView> shown;          // none: the hero's own camera
  CameraPose from{};
  float blend = 1, blendSeconds = 0;
  Game::Pause pause;  // until he who comes back from one sees the hero again
};

// What an effect shows beside its own particles: a beam, and others that follow it.
#pragma once
#include "drawable.h"
#include "effect_data.h"

// On whom they can lie: each hero.
class EffectBearer : public Component {
 public:
  static Ref<EffectBearer> NearestTo(Vector3 place);  // if one is near at all

  GameObject& Figure() const;  // it turns as he looks
};

class EffectSequel : public Component {
 public:
  LaterEffect what;

  void OnEnable() override;
  void Update() override;

 private:
  Ref<EffectBearer> hero;
  std::optional<double> dueAt;  // s of the match; none: it has begun
};

class EffectBeam : public Drawable {
 public:
  BeamData look;

  void OnEnable() override;
  void LateUpdate() override;  // he moves until then
  void Draw(Picture& picture) const override;

 private:
  void ShowEnds() const;

  Ref<EffectBearer> hero;
  double begins = 0;  // s of the match
  Vector3 start, end;
  bool isSeen = false;
};

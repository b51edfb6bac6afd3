// How a rotten one looks: what it does, where it is about to strike, how much is left of a heavy one.
#pragma once
#include "model.h"
#include "rotten.h"

class RottenLook : public Drawable {
 public:
  void OnEnable() override;
  void LateUpdate() override;
  void Draw(Picture& picture) const override;

 private:
  void Play(Rotten::Deed deed) const;

  Rotten::Deed shown = Rotten::Deed::Climbs;
};

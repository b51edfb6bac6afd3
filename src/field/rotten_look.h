// How a rotten one looks: what it does, where it is about to strike, how much is left of a heavy one.
#pragma once
#include "rotten.h"

class RottenLook : public Component {
 public:
  static void AddTo(GameObject& object);  // with all it needs

  void OnEnable() override;
  void LateUpdate() override;

 private:
  void Play(Rotten::Deed deed) const;

  Rotten::Deed shown = Rotten::Deed::Climbs;
};

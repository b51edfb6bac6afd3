// How the hero of the field looks: what it does, how it feels, the ring at its feet.
#pragma once
#include "field_hero.h"

class HeroLook : public Component {
 public:
  static void AddTo(GameObject& object);  // with all it needs

  void LateUpdate() override;

 private:
  void ShowWay(const FieldHero& hero) const;
  void ShowThrow() const;
};

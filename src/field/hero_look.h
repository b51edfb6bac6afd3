// How the hero of the field looks: what it does, the ring at its feet, its health.
#pragma once
#include "field_hero.h"
#include "model.h"

class HeroLook : public Drawable {
 public:
  void Awake() override;
  void LateUpdate() override;
  void Draw(Picture& picture) const override;

 private:
  void ShowWay(const FieldHero& hero) const;
  void ShowThrow() const;
};

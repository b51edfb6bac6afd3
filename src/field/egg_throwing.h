// Throws eggs at the nearest rotten one in sight.
#pragma once
#include "field_hero.h"

class Rotten;

class EggThrowing : public Component {
 public:
  void Update() override;

  float LastThrow() const { return float(match().now - thrownAt); }  // s ago

 private:
  Ref<Rotten> Target(const FieldHero& hero) const;
  void Throw(const FieldHero& hero, const Rotten& target);

  double thrownAt = -9;
};

// How much the core and what is built round it can take.
#pragma once

class BuildingHealth {
 public:
  explicit BuildingHealth(float max);

  float Max() const { return max; }
  float Current() const { return current; }
  float Fraction() const { return current / max; }
  bool IsDestroyed() const { return current <= 0; }

  bool ApplyDamage(float amount);  // true for the blow that destroys it

 protected:
  float max, current;
};

class CoreHealth : public BuildingHealth {
 public:
  using BuildingHealth::BuildingHealth;

  // They return what was gained. Once fallen, the core stays so.
  float Repair(float amount);
  float RepairFraction(float fraction);
};

class StructureHealth : public BuildingHealth {
 public:
  using BuildingHealth::BuildingHealth;

  float MissingFraction() const { return 1 - Fraction(); }
  float RepairFull();      // ruins too; returns what was gained
  void SetMax(float max);  // heals by what is more than before, but no ruin
};

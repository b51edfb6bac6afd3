// A rotten one: climbs out of the ground, runs to the hero, takes aim, bites, and falls over at last.
#pragma once
#include "field_plan.h"
#include "game.h"

struct Blow {
  float damage = 0;
  Vector3 push;  // m/s
  bool critical = false;
};

class Rotten : public Component {
 public:
  enum class Deed { Climbs, Runs, Aims, Rests, Falls };

  RottenPlan plan;

  static Ref<Rotten> Appear(const RottenPlan& plan, Vector3 place);

  void OnEnable() override;
  void Update() override;
  void Take(const Blow& blow);

  bool IsStanding() const { return IsRunning() && deed != Deed::Falls; }
  Deed Doing() const { return deed; }
  float DoingFor() const { return float(match().now - since); }  // s
  float LastHit() const { return float(match().now - hitAt); }   // s ago
  float Health() const { return health / plan.health; }          // from 0 to 1

 private:
  void Begin(Deed next);
  void Bite();
  void Fall();
  void Lie();

  Deed deed = Deed::Climbs;
  double since = 0, hitAt = -9;
  float health = 0;
  bool hasSpilled = false;  // its coins
  Vector3 thrown;           // m/s, by blows
  Vector3 flank;            // the side from which it likes to come, so that a crowd closes in
};

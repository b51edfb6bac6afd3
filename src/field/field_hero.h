// The hero of the first field: runs, dashes, and is hurt.
#pragma once
#include "field_plan.h"
#include "game.h"

class FieldHero : public Component {
 public:
  static constexpr float radius = .45f;  // m

  HeroPlan plan;  // grows with each gift
  Vector3 way;    // where to: no longer than 1; whoever steers it writes that

  static Ref<FieldHero> Appear(const HeroPlan& plan, Vector3 place);
  static Ref<FieldHero> Nearest(Vector3 place);  // that still stands

  void OnEnable() override { health = plan.health; }
  void Update() override;

  bool CanDash() const { return IsStanding() && DashRest() <= 0; }
  void Dash();  // along its way, or ahead
  void Hurt(float damage, Vector3 push);
  void Heal(float points);

  bool IsStanding() const { return health > 0; }
  bool IsDashing() const { return match().now < dashEnd; }
  float DashRest() const { return float(dashReady - match().now); }  // s
  float Health() const { return health; }
  float LastHurt() const { return float(match().now - hurtAt); }  // s ago
  float FallenFor() const { return IsStanding() ? 0 : LastHurt(); }
  Vector3 Velocity() const { return velocity; }

 private:
  void RunOver();

  float health = 0;
  Vector3 velocity, dashWay;
  double dashEnd = 0, dashReady = 0, hurtAt = -9;
};

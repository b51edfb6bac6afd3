// The hero of the first field: runs, dashes, and is hurt.
#pragma once
#include "field_plan.h"
#include "network.h"

class FieldHero : public NetworkComponent {
  using Numbers = std::vector<float>;
  void OnHealth(float before);
  void OnPlan();
  void OnHurt(Sender, float damage, Vector3 push);
  void OnDash(Sender, Vector3 ahead);

 public:
  static constexpr float radius = .45f;  // m

  HeroPlan plan;  // grows with each gift; then TellPlan()
  Vector3 way;    // where to: no longer than 1; whoever steers it writes that

  static Ref<FieldHero> Appear(const HeroPlan& plan, Vector3 place);  // this player's
  static Ref<FieldHero> Nearest(Vector3 place);                       // that still stands

  void OnSpawned() override;
  void Update() override;

  bool CanDash() const { return IsStanding() && DashRest() <= 0; }
  void Dash();  // along its way, or ahead
  RemoteCall<&FieldHero::OnHurt> Hurt{this, From::Anyone, To::Authority};
  void Heal(float points);
  void TellPlan();

  bool IsStanding() const { return health > 0; }
  bool IsDashing() const { return match().now < dashEnd; }
  float DashRest() const { return float(dashReady - match().now); }  // s
  float Health() const { return health; }
  float LastHurt() const { return float(match().now - hurtAt); }  // s ago
  float FallenFor() const { return IsStanding() ? 0 : LastHurt(); }
  Vector3 Velocity() const { return velocity; }

 private:
  void Follow();
  void RunOver();

  Property<float, &FieldHero::OnHealth> health{this};
  Property<Numbers, &FieldHero::OnPlan> numbers{this, {}, 16};  // of the plan
  RemoteCall<&FieldHero::OnDash> ShowDash{this, From::Authority, To::All};
  Vector3 before;  // where a copy was in the last frame
  Vector3 velocity, dashWay;
  double dashEnd = 0, dashReady = 0, hurtAt = -9;
};

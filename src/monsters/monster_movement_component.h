// Moves a monster with the walker on its object, and turns it. Whoever steers says in each frame where to; a stun
// and a forced move (a push, a dash, a charge) come before that. Only the authority's walker runs: a copy is put
// where the original is.
#pragma once
#include <functional>

#include "game_object.h"
#include "walker.h"

class MonsterMovementComponent : public Component {
 public:
  float orbitAngularSpeed = 720;  // degrees a second by which it looks ahead on its circle
  bool isInteracting = false;     // it stands, while it pushes against a fence

  void Configure(float moveSpeed);  // for a new life
  void DisableAgentForReplica() { agent->SetEnabled(false); }
  void EnableAgentForAuthority();  // on the nearest place where one can walk
  void Shutdown();                 // it stands, and all that was done to it ends

  bool AgentReady() const { return agent->IsRunning() && agent->IsOnMesh(); }
  bool IsAbleToMove() const { return agent->IsRunning() && !IsStunned() && !IsForcedMoving(); }
  bool IsStunned() const { return match().now < stunnedUntil; }
  bool IsSlowed() const { return pace < 1; }
  bool IsForcedMoving() const { return knockback.left > 0 || dash.left > 0 || charges > 0; }
  float Speed() const { return baseSpeed * pace * speedMultiplier; }  // m/s at which it would walk
  Vector3 WorldVelocity() const { return observedVelocity; }          // m/s, however it was moved
  std::optional<Vector3> EndOfPartialPath() const;                    // none unless its goal can't be reached
  float Detour() const;  // m by which its way is longer than the straight one; infinite if it doesn't get there

  // Steering
  void Follow(Vector3 point);
  void Flee(Vector3 from);
  void StrafeAround(const Ref<GameObject>& target, float radius);  // turns back at what is in its way
  void SetImmediate(Vector3 direction, float speed);               // this frame's step, without a path
  void ResetPath() { agent->goal.reset(); }
  void Halt();
  void SetInteracting(bool on) { isInteracting = on; }

  // Where it looks: the locked way, else at its target, else where it goes.
  void SetLookTarget(const Ref<GameObject>& target);
  void ClearLookTarget() { lookTarget = {}; }
  void LockFacing(Vector3 direction, float seconds);

  // For a while, in which pauses of the run don't count. Of slower and quicker paces the last one holds.
  void ApplySlow(float percent, float duration);
  void ApplyPace(float multiplier, float duration);
  void SetSpeedMultiplier(float multiplier);  // for good, on top of that
  void ApplyStun(float duration);             // the one that ends later counts
  void StandFirm(float duration);             // like a stun, and no crowd shoves it
  void ApplyKnockback(Vector3 from, float distance, float duration);
  void ApplyDash(Vector3 direction, float speed, float duration);
  // True if it ended against a wall. `onStep` runs after each frame's step.
  Task<bool> ChargeAsync(Vector3 direction, float speed, float duration, bool stopAtWalls,
                         std::function<void()> onStep, Stop stop);

  void Awake() override;
  void LateUpdate() override;
  void OnDisable() override { Shutdown(); }

 private:
  struct Slide {
    Vector3 velocity;  // m/s
    float left = 0;    // s
  };

  void Begin(Slide& slide, Vector3 velocity, float duration);
  void Advance(Slide& slide);
  bool Ram(Vector3 way, bool stopAtWalls);  // true at a wall
  void Shift(Vector3 way);
  void Observe();
  void HoldOrRelease();
  void Face();

  Ref<Walker> agent;
  float baseSpeed = 0, pace = 1, speedMultiplier = 1;
  double paceUntil = 0;                                       // s of the match
  double stunnedUntil = 0, firmUntil = 0, faceLockUntil = 0;  // s of the match
  float orbitSense = 1;                                       // -1: the other way round
  double nextTurnBack = 0;                                    // s of the match
  Slide knockback, dash;
  int charges = 0;  // under way
  int life = 0;     // a charge of an earlier one doesn't count
  bool isShutDown = false;
  bool givesWay = true;  // unless it charges
  Ref<GameObject> lookTarget;
  Vector3 faceLockDirection, lastPosition, observedVelocity;
};

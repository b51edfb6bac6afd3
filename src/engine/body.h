// What flies, falls and tumbles.
#pragma once
#include "collider.h"

// Moves its object in fixed steps. Solid colliders on it or below it bounce off what stands and off other bodies.
class Body : public Component {
 public:
  Vector3 velocity;                       // m/s
  Vector3 spin;                           // radians/s round each axis
  float mass = 1;                         // kg
  float damping = 0, spinDamping = .05f;  // 1/s
  bool hasGravity = true;
  bool isKinematic = false;  // moves only when it is moved
  Vector3 freedom{1, 1, 1};  // 0: never moves along that axis of the world

  void AddForce(Vector3 newtons) { force += newtons; }                    // during the next fixed step
  void AddImpulse(Vector3 impulse) { velocity += impulse * (1 / mass); }  // kg m/s
  void AddSpinImpulse(Vector3 impulse) { spinImpulse += impulse; }        // with the next fixed step
  // An impulse away from there, weaker with the distance. `lift` m lower than it is, it throws things up.
  void AddBlast(Vector3 from, float impulse, float radius, float lift = 0);

  // Its object's place in its parent between the last two fixed steps: where it is drawn.
  Place DrawnPlace() const;

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Physics;
  friend class Solids;

  void Accelerate(Vector3 gravity, float seconds);
  void Fly(float seconds);  // without solid colliders: through everything

  Vector3 force, spinImpulse;
  Place before, after;   // the last fixed step
  bool tumbles = false;  // Bullet moves it
};

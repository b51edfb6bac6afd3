// What stands, what tumbles and what has an odd shape: the game's side of Bullet, whose names end in solids.cpp.
#pragma once
#include <array>
#include <functional>
#include <memory>

#include "collider.h"

class btCollisionShape;

class Solids {
 public:
  struct Touch {
    Collider* collider;
    Vector3 point, normal;  // away from it
    float distance;         // m; below 0 for what reaches into it
  };
  using Wanted = std::function<bool(const Collider&)>;

  Solids();
  ~Solids();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Remove(Body& body);  // its colliders stand from now on
  void Update();            // takes over what the game has moved or changed

  // A fixed step of all bodies that tumble. Gives back who hit whom: the touch is seen from the first.
  std::vector<std::pair<Collider*, Touch>> Tumble(Vector3 gravity, float seconds);

  // With the line's first point with each collider: one for each, in any order.
  std::vector<Touch> OnRay(Vector3 from, Vector3 to, const Wanted& wanted) const;
  std::vector<Touch> OnSweep(float radius, Vector3 from, Vector3 to, const Wanted& wanted) const;

  // Several for a collider that is touched at several points. `within`: m further away.
  std::vector<Touch> Touching(const Shape& shape, float within, const Wanted& wanted) const;
  Vector3 ClosestPoint(const Collider& collider, Vector3 to) const;
  std::vector<std::array<Vector3, 3>> Triangles(const Bounds& within, const Wanted& wanted) const;

  // All of them, by a number that holds until the next update.
  int Count() const { return int(parts.size()); }
  Collider& At(int number) const;
  Bounds BoundsOf(int number) const;
  bool IsTouching(int number, const Round& round) const;
  std::vector<Touch> Touching(int number, const Wanted& wanted) const;

 private:
  struct Part;
  struct Tumbler;
  struct Bullet;

  std::vector<Touch> Meet(btCollisionShape* form, const Shape& place, const Shape& shape, float within) const;
  std::vector<Touch> Around(btCollisionShape* form, const Shape& place, float within, const Wanted& wanted) const;
  void Build(Part& part, Body* body);
  void TakeOut(Part& part);

  std::unique_ptr<Bullet> bullet;
  std::vector<std::unique_ptr<Tumbler>> tumblers;
  std::vector<std::unique_ptr<Part>> parts;
};

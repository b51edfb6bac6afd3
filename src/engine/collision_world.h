// Wraps Bullet, for all colliders but walkers, heroes and round triggers. Only collision_world.cpp includes
// Bullet.
#pragma once
#include <array>
#include <functional>
#include <memory>

#include "collider.h"

class btCollisionShape;

class CollisionWorld {
 public:
  struct ContactPoint {
    Collider* collider;
    Vector3 point, normal;  // `normal` points away from `collider`, except at the start of a cast
    float distance;         // m from the start of a cast; otherwise the gap, negative if they overlap
  };
  using ColliderPredicate = std::function<bool(const Collider&)>;

  CollisionWorld();
  ~CollisionWorld();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Remove(RigidBody& body);  // its colliders stay, as static ones
  void SyncColliders();          // passes to Bullet what the game has moved or changed

  // Runs a fixed step for all dynamic bodies. Returns all collisions: a collider, and its contact with the other
  // one.
  std::vector<std::pair<Collider*, ContactPoint>> Simulate(Vector3 gravity, float seconds);

  // The first contact with each collider along the line, in any order.
  std::vector<ContactPoint> Raycast(Vector3 from, Vector3 to, const ColliderPredicate& filter) const;
  std::vector<ContactPoint> SphereCast(float radius, Vector3 from, Vector3 to,
                                       const ColliderPredicate& filter) const;

  // A collider that is touched at several points is returned several times. `maxDistance`: m, also finds colliders
  // that far away.
  std::vector<ContactPoint> FindContacts(const Shape& shape, float maxDistance,
                                         const ColliderPredicate& filter) const;
  Vector3 ClosestPoint(const Collider& collider, Vector3 to) const;
  std::vector<std::array<Vector3, 3>> StaticTriangles(const Bounds& bounds, const ColliderPredicate& filter) const;

  // Access to all colliders by index, valid after SyncColliders() until a collider or body is added or removed.
  int ColliderCount() const { return int(parts.size()); }
  Collider& ColliderAt(int colliderIndex) const;
  Bounds BoundsOf(int colliderIndex) const;
  bool IsTouching(int colliderIndex, const UprightCapsule& capsule) const;
  std::vector<ContactPoint> FindContacts(int colliderIndex, const ColliderPredicate& filter) const;

 private:
  struct Part;
  struct DynamicBody;
  struct Bullet;

  std::vector<ContactPoint> FindContactsBetween(btCollisionShape* bulletShape, const Shape& pose,
                                                const Shape& shape, float maxDistance) const;
  std::vector<ContactPoint> FindContactsOf(btCollisionShape* bulletShape, const Shape& pose, float maxDistance,
                                           const ColliderPredicate& filter) const;
  void AddToBullet(Part& part, RigidBody* body);
  void RemoveFromBullet(Part& part);

  std::unique_ptr<Bullet> bullet;
  std::vector<std::unique_ptr<DynamicBody>> dynamicBodies;
  std::vector<std::unique_ptr<Part>> parts;
};

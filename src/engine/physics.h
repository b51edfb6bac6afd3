// What lies where, and what touches what. What is round and moves is kept in a grid; what stands, tumbles or has
// an odd shape, in Bullet. Who asks needn't know.
#pragma once
#include <array>
#include <limits>
#include <optional>
#include <string>

#include "contacts.h"

class Solids;

struct Filter {
  LayerMask layers = ~0u;
  bool triggers = false;                                        // these too
  std::size_t limit = std::numeric_limits<std::size_t>::max();  // only the nearest
};

struct Hit {
  Ref<Collider> collider;
  Vector3 point, normal;
  float distance = 0;  // m
};

class Physics {
 public:
  Physics();
  ~Physics();

  Vector3 gravity{0, -9.81f, 0};  // m/s²
  std::array<std::string, layerCount> layerNames;
  std::optional<int> LayerNamed(const std::string& name) const;

  // A trigger tells of what it touches if somebody watches its layer and the other one's.
  void Watch(int layer, int other) { contacts.Watch(layer, other); }

  // Questions. Places that were set a moment ago count. Answers come the nearest first.

  // A ray doesn't see what it starts in; a sweeping ball does, at distance 0.
  std::optional<Hit> Ray(Vector3 from, Vector3 direction, float length, const Filter& filter = {});
  std::vector<Hit> Sweep(float radius, Vector3 from, Vector3 direction, float length, const Filter& filter = {});
  std::vector<Ref<Collider>> InBall(Vector3 middle, float radius, const Filter& filter = {});
  std::vector<Ref<Collider>> InCapsule(Vector3 from, Vector3 to, float radius, const Filter& filter = {});

  // The outsides of all that stands within: three corners a triangle, clockwise for who looks at it.
  std::vector<std::array<Vector3, 3>> Standing(const Bounds& within, LayerMask layers = ~0u);

  // For the engine.
  void BeginStep();  // before anything moves
  void Step(float seconds);
  void Add(Collider& collider) { fresh.push_back(&collider); }
  void Remove(Collider& collider);
  void Remove(Body& body);
  Vector3 ClosestPoint(const Collider& collider, Vector3 to) const;
  const Solids& UpToDate();

 private:
  std::vector<Ref<Collider>> Inside(const Shape& shape, const Filter& filter);
  template <class Visit> void ForEachRound(const Filter& filter, Visit visit);

  Contacts contacts;
  std::unique_ptr<Solids> solids;
  std::vector<Collider*> rounds;  // what is round and moves
  std::vector<Collider*> fresh;   // not sorted yet
};

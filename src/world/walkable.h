// Keeps what falls or is thrown where a hero can get at it.
#pragma once
#include "game.h"

// As far along `way` as one can walk, from the nearest place where one can stand. Without a mesh, all the way.
inline Vector3 WalkableTowards(Vector3 from, Vector3 way) {
  const NavigationMesh* const mesh = Game::Current().crowd.mesh.get();
  if (!mesh) return from + way;
  for (const float within : {1.f, 8.f, 64.f}) {  // m; a small search is a quick one
    if (const NavigationMesh::Spot start = mesh->Nearest(from, within))
      return mesh->Ray(start, start.position + way).spot.position;
  }
  return from;
}

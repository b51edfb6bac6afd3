// Projectiles of towers and minions. They fly on every peer, but those with `isReplica` do no damage, except to
// the player's own hero if `hurtsHeroes` is set.
#pragma once
#include "damage_entity.h"

struct TeamShot {
  const char* kind;  // in data/shots.json
  float damage = 1;
  float range = 8;   // m
  float speed = 12;  // m/s
  int team = 0;
  bool hurtsHeroes = false;  // each player's own game decides whether that player's hero is hit
};

void FireTeamShot(const TeamShot& shot, Vector3 from, Vector3 direction, const Ref<GameObject>& source,
                  bool isReplica);

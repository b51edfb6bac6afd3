// Something is thrown to a place, which is warned of it as long as it flies.
#pragma once
#include "enemy_spit.h"
#include "monster_entity.h"

// `damage` to all within `radius` m of it. It keeps flying if who threw it falls.
void ThrowAt(MonsterEntity& by, Vector3 at, float speed, float radius, float damage, const EnemyShot& shot);

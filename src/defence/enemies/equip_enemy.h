// Gives a monster that has just been assembled what data/enemies.json says of its kind.
#pragma once
#include "enemy_data.h"
#include "game_object.h"

void EquipEnemy(GameObject& object, const EnemyData& kind);

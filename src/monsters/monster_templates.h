#pragma once
#include "game_object.h"
#include "monster_data.h"

// Puts a monster of that kind together: for a `Template`.
void AssembleMonster(GameObject& object, const Asset<MonsterData>& kind);

// One for each kind in the files, by its name. They are there from the first call on.
void MakeMonsterTemplates();

// How fast heroes rise in a defence.
#pragma once
#include <vector>

#include "campaign_waves.h"

namespace HeroXpTable {

// What each level takes to leave; levels count from 1, so the first entry isn't used.
std::vector<int> Build(int maxLevel);

struct Progress {
  int level, left;  // left: experience towards the next

  bool operator==(const Progress&) const = default;
};
Progress LevelAfter(const std::vector<int>& table, int xp, int maxLevel);

int EnemyXp(FarmEnemy enemy);
int NightXp(int night);  // of those who are planned for it on the farm

}  // namespace HeroXpTable

// Plans what the player is told when a night begins: that it is the first one, and which enemies are new.
#pragma once
#include <set>
#include <vector>

enum class BriefingStep { FirstNight, NewEnemy, Boss };

namespace NightBriefing {

// Returns the steps for this night. Enemies that are new are added to `alreadyIntroduced`. `Enemy()` means none.
template <class Enemy>
std::vector<std::pair<BriefingStep, Enemy>> Plan(int night, const std::vector<Enemy>& wave,
                                                 std::set<Enemy>& alreadyIntroduced, auto isBoss) {
  std::vector<std::pair<BriefingStep, Enemy>> steps;
  if (night == 1) steps.emplace_back(BriefingStep::FirstNight, Enemy());
  for (const Enemy& enemy : wave) {
    if (enemy == Enemy() || !alreadyIntroduced.insert(enemy).second) continue;
    steps.emplace_back(isBoss(enemy) ? BriefingStep::Boss : BriefingStep::NewEnemy, enemy);
  }
  return steps;
}

}  // namespace NightBriefing

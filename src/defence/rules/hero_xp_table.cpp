#include "hero_xp_table.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

namespace {

constexpr std::array firstLevels{2, 2, 7, 9, 11, 13, 15, 18, 21, 24, 27, 31, 35, 39, 44, 49};
constexpr double lateGrowth = 1.12;

int NextLevelXp(int before) {
  return int(std::min(std::nearbyint(before * lateGrowth), double(std::numeric_limits<int>::max())));
}

}  // namespace

std::vector<int> HeroXpTable::Build(int maxLevel) {
  std::vector<int> table(std::size_t(std::max(2, maxLevel + 1)));
  for (std::size_t i = 0; i < table.size(); ++i)
    table[i] = i < firstLevels.size() ? firstLevels[i] : NextLevelXp(table[i - 1]);
  return table;
}

HeroXpTable::Progress HeroXpTable::LevelAfter(const std::vector<int>& xpPerLevel, int totalXp, int maxLevel) {
  Progress progress{1, totalXp};
  const int highestLevel = std::min(maxLevel, int(xpPerLevel.size()));
  while (progress.level < highestLevel && progress.xpInLevel >= xpPerLevel[std::size_t(progress.level)])
    progress.xpInLevel -= xpPerLevel[std::size_t(progress.level++)];
  return progress;
}

int HeroXpTable::EnemyXp(FarmEnemy enemy) {
  switch (enemy) {
    case FarmEnemy::GallinaBoss:
    case FarmEnemy::TortugaGigante:
    case FarmEnemy::Cerda:
    case FarmEnemy::Dino:
      return 20;
    case FarmEnemy::GallinaMini:
      return 3;
    case FarmEnemy::Tortuga:
      return 2;
    default:
      return 1;
  }
}

int HeroXpTable::NightXp(int night) {
  const CampaignWaves::Entries wave =
      night < CampaignWaves::BossNight ? CampaignWaves::Composition(0, night) : CampaignWaves::Wave(0, night);
  int sum = 0;
  for (const auto& [enemy, count] : wave) sum += EnemyXp(enemy) * count;
  return sum;
}

#include "hero_build.h"

#include "gameplay_manager.h"

QList<PerkItem> BuildOf(const Ref<CharacterEntity>& hero) {
  if (!hero) return {};
  GameplayManager& run = **GameplayManager::Singleton;
  QList<PerkItem> build;
  const auto add = [&](const auto& perk, int maxLevel, bool isStat) {
    const int level = run.GetPerkLevel(hero, perk);
    const bool isMax = level >= maxLevel;
    build.push_back({(isMax && perk->maxLevelIcon ? perk->maxLevelIcon : perk->icon).name, level, isMax, isStat});
  };
  for (const auto& perk : hero->GetSkillsPerkData()) add(perk, perk->maxLevel, false);
  for (const auto& perk : hero->GetStatsPerkData()) add(perk, run.GetStatPerkMaxLevel(perk), true);
  return build;
}

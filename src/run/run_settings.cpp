#include "run_settings.h"

#include <algorithm>

QList<Wave> RunSettings::AllWaves() const {
  QList<Wave> all = waves;
  for (const Swarm& swarm : swarms) all.push_back(swarm);
  if (!bossCompany.monsters.isEmpty()) all.push_back(bossCompany);
  return all;
}

QString RunSettings::Fault() const {
  if (survivalTime < 1) return "survivalTime has to be at least 1";
  if (winCondition != WinCondition::SurvivalTime && !bossPrefab)
    return "a boss has to be killed, but there is none";
  if (maxLevel > xpToNextLevel.size()) return "xpToNextLevel is shorter than maxLevel";
  if (!std::ranges::is_sorted(swarms, {}, &Swarm::second)) return "swarms have to stand in their order";
  for (const Wave& wave : AllWaves()) {
    if (!(wave.waveDuration > 0)) return "a wave has no waveDuration";
    for (const MonsterConfig& entry : wave.monsters)
      if (!entry.monsterPrefab || !(entry.spawnInterval > 0))
        return "a wave wants a monsterPrefab and a spawnInterval";
  }
  return "";
}

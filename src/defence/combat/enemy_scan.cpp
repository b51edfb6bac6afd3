#include "enemy_scan.h"

#include "gameplay_manager.h"

const EnemyScan& EnemyScan::Current() {
  static const PerGame<EnemyScan> shared;
  EnemyScan& scan = *shared;
  if (std::exchange(scan.frame, Game::Current().real.frame) != Game::Current().real.frame) scan.Rebuild();
  return scan;
}

void EnemyScan::Rebuild() {
  Monsters.clear();
  Candidates.clear();
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  if (!run) return;
  for (const Ref<GameObject>& object : run->ActiveMonstersList) {
    const Ref<MonsterEntity> monster = object ? object->Find<MonsterEntity>() : nullptr;
    if (!monster) continue;
    const bool isAlive = monster->IsActiveMonster() && monster->GetCurrentHP() > 0;
    Monsters.push_back(monster);
    Candidates.push_back({ToGroundPoint(object->Position()), isAlive, monster->IsFlying()});
  }
}

int EnemyScan::IndexOf(const Ref<MonsterEntity>& monster) const {
  const auto found = monster ? std::ranges::find(Monsters, monster) : Monsters.end();
  return found == Monsters.end() ? TurretTargeting::none : int(found - Monsters.begin());
}

std::vector<Ref<MonsterEntity>> EnemyScan::MonstersWithin(Vector3 center, float radius, bool includeFlyers) const {
  std::vector<int> indices;
  TurretTargeting::InRadius(ToGroundPoint(center), radius, Candidates, includeFlyers, indices);
  std::vector<Ref<MonsterEntity>> found;
  for (const int index : indices) {
    const Ref<MonsterEntity>& monster = Monsters[std::size_t(index)];
    if (monster && monster->GetCurrentHP() > 0) found.push_back(monster);
  }
  return found;
}

#include "area_blow.h"

#include "day_night_cycle.h"
#include "event_bus.h"
#include "hit_events.h"
#include "incubator_core.h"
#include "monster_hit_util.h"
#include "placed_structure.h"

int StrikeHeroes(const Striker& by, Vector3 middle, float radius, float damage, float push,
                 std::vector<int>* alreadyHit) {
  constexpr float pushTime = .25f;  // s
  MonsterHitUtil::Owner owner = by.monster;
  MonsterHitUtil::ForgetIfDead(owner);
  const int hits = MonsterHitUtil::Shockwave(
      owner, middle, radius, DayNightCycle::ToAvatar(damage, by.isFinalBoss), push, pushTime, alreadyHit);
  if (hits > 0) EventBus::Publish(HeroStruckEvent{by.kind});
  return hits;
}

int StrikeArea(const Striker& by, Vector3 middle, float radius, float damage) {
  int hits = StrikeHeroes(by, middle, radius, damage, 0);
  const float toBase = DayNightCycle::ToBase(damage, by.isFinalBoss);
  for (const Ref<PlacedStructure>& one : PlacedStructure::All()) {
    if (!one || !one->IsAlive() || one->DistanceToEdge(middle) > radius) continue;
    one->ReceiveDamage(toBase, {});
    ++hits;
  }
  const Ref<IncubatorCore>& core = *IncubatorCore::Active;
  if (!core || !core->IsAlive() || FlatDistance(middle, core->Center()) - core->footprintRadius > radius)
    return hits;
  if (by.monster) core->Struck.Tell(by.monster, toBase);
  core->ReceiveDamage(toBase);
  return hits + 1;
}

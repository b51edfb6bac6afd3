#include "bot_sight.h"

#include "drop_pool.h"
#include "monster_damage_entity.h"
#include "monster_entity.h"
#include "monster_telegraph.h"
#include "monster_trap_entity.h"
#include "purchase_checks.h"
#include "treasure_chest_controller.h"

namespace {

constexpr float sideways = 12, ahead = 9, behind = 7;  // m around the hero that a 16:9 screen shows, roughly
constexpr float bigRadius = .8f;                       // m; larger monsters are elites and bosses
constexpr float trapRadius = 1.1f;                     // m, roughly

Vector3 GroundPositionOf(const Component& component) { return Flat(component.object().Position()); }

}  // namespace

float BotSight::Hazard::DepthInside(Vector3 point) const {
  const Vector3 localPoint = transform.ToLocal(point);
  if (shape.width > 0)
    return std::min({shape.width / 2 - std::abs(localPoint.x), localPoint.z, shape.radius - localPoint.z});
  const float distance = FlatLength(localPoint), toRim = shape.radius - distance;
  if (shape.angle >= 360) return toRim;
  return std::min(toRim, (Radians(shape.angle / 2) - std::abs(std::atan2(localPoint.x, localPoint.z))) * distance);
}

BotSight BotSight::CaptureForLocalHero() {
  const Game& game = Game::Current();
  const GameplayManager& run = **GameplayManager::Singleton;
  const auto isOnScreen = [hero = GroundPositionOf(*run.character)](Vector3 position) {
    const Vector3 offset = position - hero;
    return std::abs(offset.x) < sideways && offset.z < ahead && offset.z > -behind;
  };

  BotSight visible;
  visible.time = game.gameplay.now;
  game.world.ForEach<MonsterEntity>([&](const MonsterEntity& monster) {
    if (!monster.IsActiveMonster()) return;
    const MonsterData& kind = *monster.data;
    if (monster.IsBoss()) visible.bosses.push_back(GroundPositionOf(monster));
    if (!isOnScreen(GroundPositionOf(monster))) return;
    visible.monsters.push_back({GroundPositionOf(monster), Flat(monster.Movement()->WorldVelocity()),
                                kind.radius + kind.reach + heroRadius, kind.radius > bigRadius, monster.IsBoss()});
  });
  game.world.ForEach<MonsterDamageEntity>([&](const MonsterDamageEntity& shot) {
    if (isOnScreen(GroundPositionOf(shot)))
      visible.shots.push_back({GroundPositionOf(shot), Flat(shot.Velocity())});
  });
  game.world.ForEach<MonsterTelegraph>([&](const MonsterTelegraph& telegraph) {
    visible.hazards.push_back(
        {{GroundPositionOf(telegraph), telegraph.object().local.rotation}, telegraph.shape, telegraph.TimeLeft()});
  });
  game.world.ForEach<MonsterTrapEntity>([&](const MonsterTrapEntity& trap) {
    visible.hazards.push_back({{GroundPositionOf(trap)}, MarkShape::Disc(trapRadius)});
  });
  game.world.ForEach<TreasureChestController>([&](const TreasureChestController& chest) {
    if (HasEnoughRunGold(chest.GetCurrentDynamicCost())) visible.chests.push_back(GroundPositionOf(chest));
  });
  for (const DropPool::DropOnGround& entry : DropPool::Instance()->DropsOnGround()) {
    if (isOnScreen(entry.position) && !entry.drop->IsFlyingToHero())
      visible.loot.push_back({Flat(entry.position), entry.drop->type, entry.drop->value});
  }
  for (const Ref<GameObject>& box : run.ActiveBoxesList)
    if (box && isOnScreen(box->Position())) visible.crates.push_back(Flat(box->Position()));
  return visible;
}

BotSight BotSight::PredictedAfter(float seconds) const {
  BotSight later = *this;
  later.time += seconds;
  for (Monster& monster : later.monsters) monster.position += monster.velocity * seconds;
  for (Shot& shot : later.shots) shot.position += shot.velocity * seconds;
  for (Hazard& hazard : later.hazards) hazard.timeLeft -= seconds;
  return later;
}

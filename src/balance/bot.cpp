#include "bot.h"

#include "aim.h"
#include "end_game_view.h"
#include "footwork.h"
#include "pc_input_controller.h"
#include "ui_gameplay.h"
#include "walkable.h"

namespace {

// What makes him a person.
constexpr double glance = .17;   // s between two looks
constexpr double reaction = .3;  // s until he acts on one
constexpr double lapse = .6;     // s for which he looks at his bars and buttons instead,
constexpr double lapses = .07;   // after so large a share of his looks
constexpr float blur = .5f;      // m by which he misjudges where a monster or a shot is, at most
constexpr float tremble = 15;    // degrees by which his thumb misses, at most

constexpr float fleeingRoom = 2;  // m from monsters' teeth
constexpr float rangedRoom = 1.7f, meleeRoom = .9f;
constexpr float rangedReach = 5, meleeReach = 2;  // m from which he likes to attack
constexpr float attackRange = 9;                  // m: beyond it he doesn't try by hand

constexpr float tooNear = 5;    // m: with a monster there he minds nothing else
constexpr float arrived = .6f;  // m

float HealthShare(const CharacterEntity& hero) { return hero.GetCurrentHP() / hero.GetMaxHP(); }
bool IsMelee(const CharacterEntity& hero) { return hero.characterData->autoAttack->isMelee; }

// Who only flees runs round the map's middle, so as not to be cornered.
Vector3 OnHisRound(Vector3 place, const NavigationMesh::Box& map) {
  constexpr float size = .2f, ahead = 50;  // share of the map, degrees
  const Vector3 middle = (map.low + map.high) * .5f;
  return middle + Rotation::Yaw(Radians(ahead)) * FlatDirection(place - middle) * (map.high - map.low) * size;
}

float WorthOf(const Sight::Loot& loot, const CharacterEntity& hero) {
  constexpr float magnet = 8, shield = 3, fullHealing = 25;
  switch (loot.type) {
    case DropEntity::DropType::Gold:
    case DropEntity::DropType::Experience:
      return std::sqrt(float(loot.value));
    case DropEntity::DropType::Health:
      return fullHealing * (1 - HealthShare(hero));
    case DropEntity::DropType::Shield:
      return shield;
    default:
      return magnet;
  }
}

}  // namespace

void Bot::Act() {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  const Ref<UIGameplay>& screen = *UIGameplay::Singleton;
  if (!run || !run->character || !screen) return;
  screen->pcInputController->SetEnabled(false);
  if (screen->levelUps->IsChoiceOpen()) return PickCard(*screen->levelUps->PerkView());
  if (screen->levelUps->upgradeAmount() > 0) screen->levelUps->OnClickToChoicePowerUp();  // beside others
  if (BaseKeeper::IsAsked()) {
    if (HasRead()) BaseKeeper::PickCard(gift);
    return;
  }
  hasReadAt.reset();
  if (screen->endings->IsEndScreenOpen()) {
    for (const Ref<EndGameView>& result : FindAll<EndGameView>())
      if (result->canRevive) result->Revive();
    return;
  }

  if (style == Style::Stands) return;
  if (!keeper && BaseKeeper::HasBase()) keeper.emplace(style == Style::Builds, favourites.value(0), shuns, dice);
  if (keeper) keeper->Act();
  if (run->character->IsDead()) return;
  if (!map) map = Game::Current().crowd.mesh->Bounds();
  const double now = Game::Current().match.now;
  if (now >= nextLook) {
    nextLook = now + (dice.Chance(lapses) ? lapse : glance);
    Sight& sight = sights.emplace_back(Sight::Now());
    for (Sight::Monster& monster : sight.monsters) monster.place += dice.InDisc() * blur;
    for (Sight::Shot& shot : sight.shots) shot.place += dice.InDisc() * blur;
  }
  for (; !sights.empty() && sights.front().moment + reaction <= now; sights.pop_front())
    Decide(*run->character, sights.front().After(float(now - sights.front().moment)));
  run->character->Move(way);
}

void Bot::Decide(CharacterEntity& hero, const Sight& sight) {
  const Vector3 place = hero.object().Position();
  Footwork footwork{Flat(place), way, *map, hero.GetCurrentMoveSpeed(), fleeingRoom, false, {}};
  if (style == Style::Flees) {
    constexpr float idle = .08f;
    footwork.goal = NextCorner(footwork.place, OnHisRound(footwork.place, *map));
    footwork.eagerness = idle;
  } else {
    constexpr float calm = .06f, keen = .3f, keenFrom = 10;  // his eagerness, and the worth that it takes
    footwork.caution = (IsMelee(hero) ? meleeRoom : rangedRoom) * (2 - HealthShare(hero));
    footwork.dodges = true;
    if (const auto errand = ChooseErrand(hero, sight)) {
      footwork.goal = NextCorner(footwork.place, errand->place, keeper.has_value());
      footwork.eagerness = std::lerp(calm, keen, std::min(errand->worth / keenFrom, 1.f));
    }
  }
  const auto isWithin = [&](float room) { return [=](Vector3 one) { return FlatDistance(one, place) < room; }; };
  Vector3 wish = footwork.BestWay(sight);
  // Between buildings every way seems to end at once: there he follows the path, and leans until he leaps.
  if (keeper && wish == Vector3() && footwork.goal && FlatDistance(*footwork.goal, place) > arrived &&
      std::ranges::none_of(sight.monsters, isWithin(tooNear), &Sight::Monster::place))
    wish = FlatDirection(*footwork.goal - footwork.place);
  way = Rotation::Yaw(Radians(dice.Range(-tremble, tremble))) * wish;

  const auto isInRange = isWithin(attackRange);
  const bool hasTarget = std::ranges::any_of(sight.monsters, isInRange, &Sight::Monster::place) ||
                         std::ranges::any_of(sight.crates, isInRange);
  if (hasTarget && hero.IsManualAttack()) hero.AttackManual({}, false);
  if (style != Style::Flees) UseSkills(hero, sight);
}

// What is worth most for the way that it takes. What lies among monsters can wait.
std::optional<Bot::Errand> Bot::ChooseErrand(const CharacterEntity& hero, const Sight& sight) const {
  constexpr float chestWorth = 12, crateWorth = 2, bossWorth = 3, monsterWorth = .6f;
  constexpr float guarded = 2;  // m from a monster
  constexpr float setOut = 3;   // m that any errand costs
  const Vector3 from = hero.object().Position();
  const float reach = IsMelee(hero) ? meleeReach : rangedReach;
  std::optional<Errand> best;
  float most = 0;
  const auto consider = [&](Vector3 place, float worth) {
    float gain = worth / (setOut + FlatDistance(place, from));
    if (gain <= most) return;
    const auto guards = [=](const Sight::Monster& one) { return FlatDistance(one.place, place) < guarded; };
    gain /= float(1 + std::ranges::count_if(sight.monsters, guards));
    if (gain <= most) return;
    most = gain;
    best = {place, worth};
  };
  const auto before = [&](Vector3 target, float distance) {
    return target + FlatDirection(from - target) * distance;
  };

  for (const Vector3 chest : sight.chests) consider(chest, chestWorth);
  for (const Vector3 boss : sight.bosses) consider(before(boss, reach + 1), bossWorth);
  for (const Vector3 crate : sight.crates) consider(before(crate, meleeReach), crateWorth);
  for (const Sight::Loot& loot : sight.loot) consider(loot.place, WorthOf(loot, hero));
  for (const Sight::Monster& monster : sight.monsters)
    if (!keeper || keeper->IsWorthTheWay(monster.place)) consider(before(monster.place, reach), monsterWorth);
  if (keeper)
    for (const Errand& errand : keeper->Errands()) consider(errand.place, errand.worth);
  return best;
}

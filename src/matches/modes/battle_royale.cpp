#include "battle_royale.h"

#include "pvp_sync.h"
#include "safe_zone_controller.h"

void BattleRoyale::Awake() {
  MatchMode::Awake();
  PlaceInScene(SafeZoneController::zone, {});
}

Ref<SafeZoneController> BattleRoyale::Zone() {
  const auto zones = FindAll<SafeZoneController>();
  return zones.empty() ? Ref<SafeZoneController>() : zones.front();
}

void BattleRoyale::OnKill(CharacterEntity& killer, CharacterEntity&) { Hub().AddTeamScore(killer.TeamId(), 1); }

// Who falls last has won, even if nobody is up any more.
std::optional<int> BattleRoyale::WonBy() const {
  std::vector<Fighter> left = Hub().fighters;
  std::erase_if(left, [](const Fighter& one) { return one.place > 1 || !networkObjects->Find(one.hero); });
  if (left.size() > 1) return {};
  return left.empty() ? -1 : left.front().team;
}

// Round the middle, all the same way and well inside of what is safe: so they meet one after the other as it
// shrinks.
std::optional<Vector3> BattleRoyale::WayOf(const CharacterEntity& bot) const {
  constexpr float well = .8f, ahead = 25;  // share of the radius, degrees
  const Ref<SafeZoneController> zone = Zone();
  if (!zone) return {};
  const Vector3 away = bot.object().Position() - zone->Center();
  return zone->Center() +
         Rotation::Yaw(Radians(ahead)) * FlatDirection(away) * (zone->Now().Radius() * well);
}

bool BattleRoyale::IsWayUrgent(const CharacterEntity& bot) const {
  constexpr float near = 1.5f;  // m from the edge
  const Ref<SafeZoneController> zone = Zone();
  return zone && FlatDistance(bot.object().Position(), zone->Center()) > zone->Now().Radius() - near;
}

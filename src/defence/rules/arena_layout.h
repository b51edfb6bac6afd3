// The round arena of a defence: one builds in the middle, fights in the ring about it, and at the rim they come.
#pragma once
#include "ground_point.h"

enum class ArenaZone { Build, Combat, Spawn, Outside };

class ArenaLayout {
 public:
  static constexpr float DefaultBuildAreaShare = .4f, DefaultCombatAreaShare = .4f;

  // Shares of the whole area, not of the radius. Some of it has to be left for the rim.
  explicit ArenaLayout(float radius, float buildAreaShare = DefaultBuildAreaShare,
                       float combatAreaShare = DefaultCombatAreaShare);

  float Radius() const { return radius; }
  float BuildRadius() const { return buildRadius; }
  float CombatRadius() const { return combatRadius; }

  ArenaZone ZoneAt(float distance) const;  // from the middle
  ArenaZone ZoneAt(GroundPoint place) const { return ZoneAt(Length(place)); }
  bool CanBuildAt(GroundPoint place, float footprintRadius) const;  // all of it lies in the middle

  // `t` from 0, at the inner edge of the rim, to 1: even steps of it are even shares of the rim's area.
  GroundPoint SpawnRingPoint(float angle, float t) const;

 private:
  float radius, buildRadius, combatRadius;
};

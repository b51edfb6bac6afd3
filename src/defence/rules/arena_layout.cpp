#include "arena_layout.h"

#include <algorithm>
#include <stdexcept>

ArenaLayout::ArenaLayout(float radius, float buildAreaShare, float combatAreaShare)
    : radius(radius),
      buildRadius(radius * std::sqrt(buildAreaShare)),
      combatRadius(radius * std::sqrt(buildAreaShare + combatAreaShare)) {
  if (!(radius > 0)) throw std::invalid_argument("El radio debe ser mayor que 0.");
  if (!(buildAreaShare > 0 && combatAreaShare > 0 && buildAreaShare + combatAreaShare < 1))
    throw std::invalid_argument(
        "Las partes de construcción y combate deben ser mayores que 0 y dejar área para la zona de aparición.");
}

ArenaZone ArenaLayout::ZoneAt(float distance) const {
  if (distance <= buildRadius) return ArenaZone::Build;
  if (distance <= combatRadius) return ArenaZone::Combat;
  return distance <= radius ? ArenaZone::Spawn : ArenaZone::Outside;
}

bool ArenaLayout::CanBuildAt(GroundPoint position, float footprintRadius) const {
  return Length(position) + std::max(0.f, footprintRadius) <= buildRadius;
}

GroundPoint ArenaLayout::SpawnRingPoint(float radians, float radialFraction) const {
  const float inner = combatRadius * combatRadius;
  return GroundPoint::Direction(radians) *
         std::sqrt(inner + std::clamp(radialFraction, 0.f, 1.f) * (radius * radius - inner));
}

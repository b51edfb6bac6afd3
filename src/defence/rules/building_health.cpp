#include "building_health.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace {

float CheckedMaxHealth(float max) {
  if (!(max > 0)) throw std::invalid_argument("La vida máxima debe ser mayor que 0.");
  return max;
}

}  // namespace

BuildingHealth::BuildingHealth(float max) : max(CheckedMaxHealth(max)), current(max) {}

bool BuildingHealth::ApplyDamage(float amount) {
  if (!(amount > 0) || IsDestroyed()) return false;
  current = std::max(0.f, current - amount);
  return IsDestroyed();
}

float CoreHealth::Repair(float amount) {
  if (!(amount > 0) || IsDestroyed()) return 0;
  const float before = std::exchange(current, std::min(max, current + amount));
  return current - before;
}

float CoreHealth::RepairFraction(float fraction) { return Repair(std::clamp(fraction, 0.f, 1.f) * max); }

float StructureHealth::RepairFull() { return max - std::exchange(current, max); }

void StructureHealth::SetMax(float next) {
  const float gain = std::max(0.f, CheckedMaxHealth(next) - max);
  max = next;
  if (!IsDestroyed()) current = std::min(max, current + gain);
}

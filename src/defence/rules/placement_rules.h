// Where one may build, and if not, why.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "build_cost.h"
#include "footprint.h"

enum class PlacementIssue {
  None,
  NotDaytime,
  OutsideBuildZone,
  OnCore,
  OnStructure,
  OnAvatar,
  TooFarFromCore,
  CannotAfford,
};

// What a new structure has to get on with.
struct BuildSite {
  ArenaLayout layout;
  float coreRadius = 0;
  std::span<const Footprint> structures{};
  std::optional<Footprint> avatar{};  // none: the hero is dead
  float maxDistanceFromCore = 0;      // m; 0: anywhere
};

namespace PlacementRules {

PlacementIssue CheckSite(const BuildSite& site, const Footprint& candidate);

// Those that are built together, which mustn't lie upon each other either.
struct Verdict {
  PlacementIssue issue;
  std::vector<PlacementIssue> perCandidate;  // of their places alone, by night too
};
Verdict CheckAll(const BuildSite& site, std::span<const Footprint> candidates, bool isDaytime, bool canAffordAll);

GroundPoint ClampToBuildZone(const ArenaLayout& layout, GroundPoint place, float radius);

// A place near `start` that is free for a disc.
std::optional<GroundPoint> TryFindFreeSpot(const BuildSite& site, GroundPoint start, float radius);

constexpr BuildCost Missing(BuildCost cost, int yema, int chatarra) {
  return {cost.yema - std::max(0, yema), cost.chatarra - std::max(0, chatarra)};
}

}  // namespace PlacementRules

#include "tend_rules.h"

#include <cmath>

TendIssue TendRules::WhyNotRepair(bool isDaytime, float missingFraction) {
  if (!(missingFraction > 1e-4f)) return TendIssue::IsWhole;
  return isDaytime ? TendIssue::None : TendIssue::OnlyByDay;
}

TendIssue TendRules::WhyNotReinforce(bool reinforceAllowed, bool ruined, int reinforcement) {
  if (ruined) return TendIssue::IsRuined;
  if (reinforcement >= Reinforcement::MaxLevel) return TendIssue::IsAtMaximum;
  return reinforceAllowed ? TendIssue::None : TendIssue::NotNow;
}

BuildCost TendRules::RepairCost(BuildCost buildCost, float missingFraction) {
  return buildCost.ScaledToPay(std::min(missingFraction, 1.f));
}

int TendRules::DiamondRepairCost(BuildCost repairCost) {
  const double resources = double(repairCost.yema) + repairCost.chatarra;
  return std::max(1, int(std::ceil(resources / ResourcesPerDiamond)));
}

BuildCost TendRules::ReinforceCost(BuildCost buildCost, int currentReinforcement) {
  return Reinforcement::CostToReach(buildCost, std::max(0, currentReinforcement) + 1);
}

BuildCost TendRules::DismantleRefund(BuildCost buildCost) {
  return buildCost.ScaledToRefund(DismantleRefundFraction);
}

std::vector<TendRules::ReinforcedStat> TendRules::ReinforcePreview(std::span<const StructureStatEntry> stats,
                                                                   int level, int reinforcement) {
  std::vector<ReinforcedStat> changes;
  if (reinforcement >= Reinforcement::MaxLevel) return changes;
  for (const StructureStatEntry& entry : stats)
    if (entry.reinforced)
      changes.push_back({entry.stat, StructureStats::ValueAt(entry, level, reinforcement),
                         StructureStats::ValueAt(entry, level, reinforcement + 1)});
  return changes;
}

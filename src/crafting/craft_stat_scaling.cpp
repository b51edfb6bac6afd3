#include "craft_stat_scaling.h"

namespace {

Asset<RarityTierData> Find(auto isIt) {
  for (const auto& tier : RarityTierData::All())
    if (isIt(*tier)) return tier;
  return {};
}

}  // namespace

float CraftStatScaling::MultiplierOf(const QString& rarityTierId, const InventoryItem& item) {
  const auto native =
      Find([&](const RarityTierData& tier) { return tier.mapsLegacyRarity && tier.legacyRarity == item.rarity; });
  const auto own = Find(
      [&](const RarityTierData& tier) { return tier.tierId.compare(rarityTierId, Qt::CaseInsensitive) == 0; });
  if (!own || own == native) return 1;
  return own->statMultiplier / (native ? native->statMultiplier : 1);
}

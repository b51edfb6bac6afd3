#include "craft_stat_scaling.h"

#include "rarity_ladder_data.h"

float CraftStatScaling::MultiplierOf(const QString& rarityTierId, const InventoryItem& item) {
  const auto native = RarityLadderData::Singleton->GetTierByLegacyRarity(item.rarity);
  const auto own = RarityLadderData::Singleton->GetTierById(rarityTierId);
  if (!own || own == native) return 1;
  return own->statMultiplier / (native ? native->statMultiplier : 1);
}

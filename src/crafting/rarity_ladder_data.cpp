#include "rarity_ladder_data.h"

#include "craft_design.h"

namespace {

Asset<RarityTierData> Find(const QList<Asset<RarityTierData>>& tiers, auto condition) {
  const auto found = std::ranges::find_if(tiers, [&](const auto& tier) { return condition(*tier); });
  return found == tiers.end() ? Asset<RarityTierData>() : *found;
}

}  // namespace

RarityLadderData::RarityLadderData() : RarityLadderData(CraftDesign().All<RarityTierData>()) {}

RarityLadderData::RarityLadderData(QList<Asset<RarityTierData>> all) : tiers(std::move(all)) {
  std::ranges::stable_sort(tiers, {}, [](const auto& tier) { return tier->order; });
}

Asset<RarityTierData> RarityLadderData::GetTierById(const QString& tierId) const {
  return Find(tiers, [&](const RarityTierData& tier) {
    return !tierId.isEmpty() && tier.tierId.compare(tierId, Qt::CaseInsensitive) == 0;
  });
}

Asset<RarityTierData> RarityLadderData::GetTierByLegacyRarity(Rarity rarity) const {
  return Find(tiers,
              [&](const RarityTierData& tier) { return tier.mapsLegacyRarity && tier.legacyRarity == rarity; });
}

Asset<RarityTierData> RarityLadderData::ResolveTier(const QString& instanceTierId, Rarity templateRarity) const {
  const Asset<RarityTierData> own = GetTierById(instanceTierId);
  return own ? own : GetTierByLegacyRarity(templateRarity);
}

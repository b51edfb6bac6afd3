#include "rarity_tier_data.h"

#include "design_data.h"

const ReadAtStart atStart([] { RarityTierData::All(); });

QString RarityTierData::Fault() const {
  if (tierId.isEmpty()) return "a tier needs an identifier";
  return statMultiplier > 0 ? "" : "its multiplier has to be above 0";
}

QList<Asset<RarityTierData>> RarityTierData::All() {
  static const QList<Asset<RarityTierData>> tiers = [] {
    static DesignData data;
    data.Add("rarity_tiers", &RarityTierData::tierId);
    data.Load();
    auto all = data.All<RarityTierData>();
    std::ranges::stable_sort(all, {}, [](const auto& tier) { return tier->order; });
    return all;
  }();
  return tiers;
}

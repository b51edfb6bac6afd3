// All tiers. An item that was never raised stands on the one that its design names by `rarity`.
#pragma once
#include "per_game.h"
#include "rarity_tier_data.h"

class RarityLadderData {
 public:
  static inline const PerGame<RarityLadderData> Singleton;  // the shipped one; tests put in their own

  RarityLadderData();
  explicit RarityLadderData(QList<Asset<RarityTierData>> tiers);

  const QList<Asset<RarityTierData>>& SortedTiers() const { return tiers; }  // the lowest first

  // None where there is no such tier.
  Asset<RarityTierData> GetTierById(const QString& tierId) const;  // small and large letters are the same
  Asset<RarityTierData> GetTierByLegacyRarity(Rarity rarity) const;
  Asset<RarityTierData> GetNextTier(const RarityTierData& tier) const { return GetTierById(tier.nextTierId); }
  Asset<RarityTierData> ResolveTier(const QString& instanceTierId, Rarity templateRarity) const;

 private:
  QList<Asset<RarityTierData>> tiers;
};

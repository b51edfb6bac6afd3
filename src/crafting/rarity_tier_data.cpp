#include "rarity_tier_data.h"

#include "html_color.h"

QString RarityTierData::GetDisplayName(const QString& languageId) const {
  return Translated(displayName.isEmpty() ? tierId : displayName, displayNameTranslatedByLanguage, languageId);
}

PictureName RarityTierData::SwapFrame(const PictureName& borrowedFrame) const {
  for (const TierFrameSwap& swap : frameSwaps)
    if (borrowedFrame && swap.from == borrowedFrame && swap.to) return swap.to;
  return {};
}

QString RarityTierData::Fault() const {
  if (tierId.isEmpty()) return "a tier needs an identifier";
  if (!HtmlColor::FromText(tierColor)) return tierColor + " is no color";
  if (sameItemCount < 1) return "sameItemCount has to be at least 1";
  return statMultiplier > 0 ? "" : "its multiplier has to be above 0";
}

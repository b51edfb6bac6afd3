#include "rarity_frame_resolver.h"

RarityFrame RarityFrameResolver::Resolve(const Asset<RarityTierData>& tier, Rarity assetRarity,
                                         const std::function<PictureName(Rarity)>& ownSpriteOf) {
  if (!tier) return {ownSpriteOf(assetRarity)};
  const PictureName borrowed = ownSpriteOf(tier->legacyRarity);
  if (tier->mapsLegacyRarity) return {borrowed ? borrowed : tier->frameSprite};
  if (const PictureName own = tier->SwapFrame(borrowed)) return {own};
  if (borrowed) return {borrowed, true};
  return {tier->frameSprite ? tier->frameSprite : ownSpriteOf(assetRarity), true};
}

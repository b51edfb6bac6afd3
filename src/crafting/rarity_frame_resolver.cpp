#include "rarity_frame_resolver.h"

RarityFrame RarityFrameResolver::Resolve(const Asset<RarityTierData>& tier, Rarity designRarity,
                                         const std::function<PictureName(Rarity)>& screenFrameOf) {
  if (!tier) return {screenFrameOf(designRarity)};
  const PictureName borrowed = screenFrameOf(tier->legacyRarity);
  if (tier->mapsLegacyRarity) return {borrowed ? borrowed : tier->frameSprite};
  if (const PictureName own = tier->SwapFrame(borrowed)) return {own};
  if (borrowed) return {borrowed, true};
  return {tier->frameSprite ? tier->frameSprite : screenFrameOf(designRarity), true};
}

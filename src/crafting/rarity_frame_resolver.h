// Which frame lies round an item. Each screen has its own five, for the rarities that items are designed with; a
// tier above them borrows one.
#pragma once
#include <functional>

#include "rarity_tier_data.h"

struct RarityFrame {
  PictureName picture;
  bool isTinted = false;  // in the tier's colour, to tell it from the one that it was borrowed from
  bool operator==(const RarityFrame&) const = default;
};

namespace RarityFrameResolver {

RarityFrame Resolve(const Asset<RarityTierData>& tier, Rarity assetRarity,
                    const std::function<PictureName(Rarity)>& ownSpriteOf);

}  // namespace RarityFrameResolver

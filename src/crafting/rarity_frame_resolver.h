// Chooses the frame of an item. There is a frame for each of the five rarities that items are designed with. A
// higher tier has one of its own, or borrows one of these.
#pragma once
#include <functional>

#include "rarity_tier_data.h"

struct RarityFrame {
  PictureName picture;
  bool isTinted = false;  // outlined in the tier's color, to tell it apart from the original
  bool operator==(const RarityFrame&) const = default;
};

namespace RarityFrameResolver {

RarityFrame Resolve(const Asset<RarityTierData>& tier, Rarity designRarity,
                    const std::function<PictureName(Rarity)>& screenFrameOf);

}  // namespace RarityFrameResolver

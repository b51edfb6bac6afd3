// Sells the three offers of these six hours. What is offered stays the same until they are over, also after a
// restart, and whatever the player unlocks meanwhile.
#pragma once
#include "flash_offers.h"
#include "request_result.h"

namespace FlashOfferShop {

std::vector<FlashOffer> Current();
std::chrono::seconds Remaining();
bool IsBought(const FlashOffer& offer);
int Left();          // that can still be bought
int BestDiscount();  // of those; percent

// "0": it isn't on offer; "1": too expensive; "2": bought before. Its reward then tells what came of it.
RequestResult TryBuy(FlashOffer& offer);

}  // namespace FlashOfferShop

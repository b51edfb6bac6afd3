// One common piece of equipment a day, each in its turn. In the design it is an offer of the shop's that says only
// what it costs.
#pragma once
#include <chrono>

#include "asset.h"
#include "request_result.h"
#include "shop_data.h"
#include "task.h"

namespace DailyPieceShop {

bool IsDailyPiece(const ShopItem& offer);
ShopItem Today(const ShopItem& placeholder);  // with the piece; the placeholder itself if there is none
bool BoughtThisSlot();                        // today
std::chrono::seconds UntilNext();

// "0": there is none, or the server has refused it; "1": too expensive; "2": bought today.
Task<RequestResult> BuyAsync(ShopItem offer);

}  // namespace DailyPieceShop

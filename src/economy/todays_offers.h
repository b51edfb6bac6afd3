// What the shop has for a short time: three offers for six hours, and the piece of the day.
#pragma once
#include "flash_offer_shop.h"
#include "shop_offer.h"

QList<ShopOffer> TodaysOffers();

std::optional<FlashOffer> FlashOfferOf(const QString& itemId);  // as they are listed; none: it's another one
std::optional<ShopItem> PieceOfTheDay();                        // with its price

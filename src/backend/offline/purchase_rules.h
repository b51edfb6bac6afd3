// What is paid with the game's own currencies. `items` says who makes the bought ones.
#pragma once
#include "granting.h"
#include "request_result.h"
#include "shop_data.h"

// Bought before; or all that it holds is there already, such as a hero whom the player got elsewhere.
bool IsOwned(const ShopItem& offer);

// "0": there is no such offer; "1": too expensive; "2": owned already.
RequestResult PurchaseShopItem(const ShopItem& offer, ItemSource items = ItemSource::Device);

RequestResult TryUnlockBattlePassPremium();  // "0": too expensive; "1": unlocked already

// "0": there is none; "1": claimed before; "Reward fail": there is nothing in it.
RequestResult ClaimBattlePassReward(const BattlePassItem& reward, ItemSource items = ItemSource::Device);

// One level, if luck is with the player: the price is gone either way. "1": not owned, or too expensive; "0": at
// the last level; "2": no luck; "3": no luck, and a level less.
RequestResult TryUpgradeItem(const QString& uniqueItemGuid);

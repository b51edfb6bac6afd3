// Packs of currency that were paid with real money at a store.
#pragma once
#include "iap_item.h"
#include "iap_redeem_result.h"

// Credits a payment once, however often the store reports it. What it can't credit it keeps for later.
IapRedeemResult RedeemPurchase(const QString& productId, const QString& storeName, const QString& transactionId);

Asset<IAPItem> FindPack(const QString& productId);

// Names a payment for good: the store's own number, or what stands for it where that is long or has other signs.
QString TransactionKey(const QString& storeName, const QString& transactionId);

// Asks the game's server to credit a pack that was paid at a store. It decides how much, and credits each payment
// once; whatever goes wrong on the way, the payment is asked about again later.
#pragma once
#include "iap_redeem_result.h"
#include "task.h"

class WebsocketIapHandler {
 public:
  static Task<IapRedeemResult> RedeemPurchaseAsync(QString productId, QString storeName, QString transactionId,
                                                   QString receipt);
};

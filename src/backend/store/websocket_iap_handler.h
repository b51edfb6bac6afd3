// Asks the game server, over HTTP, to credit a pack that was paid for at a store. The server decides on the amount
// and credits each payment only once. A payment that isn't credited is tried again later, unless the server
// rejects it for good.
#pragma once
#include "iap_redeem_result.h"
#include "task.h"

class WebsocketIapHandler {
 public:
  static Task<IapRedeemResult> RedeemPurchaseAsync(QString productId, QString storeName, QString transactionId,
                                                   QString receipt);
};

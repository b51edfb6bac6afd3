// The shop of the platform on which the game runs, where packs are paid with real money. A platform that has one
// brings its own. It keeps each paid order until that is confirmed, and reports it again: when the game is started
// anew, and maybe more than once.
#pragma once
#include <optional>

#include "events.h"
#include "record.h"
#include "request_result.h"
#include "task.h"

struct StoreProduct {
  Q_GADGET
  FIELD(QString, id)     // of an `IAPItem`
  FIELD(QString, price)  // as the player pays it: "4,99 €"
  FIELD(bool, isAvailable, true)
  bool operator==(const StoreProduct&) const = default;
};

struct StoreOrder {
  Q_GADGET
  FIELD(QString, productId)
  FIELD(QString, transactionId)
  FIELD(QString, storeName)          // where several take the money; none: its receipt or the store itself knows
  FIELD(QString, receipt)            // JSON; its "Store" names the store
  FIELD(QString, signedTransaction)  // of a store that signs them: it counts in place of the receipt
  bool operator==(const StoreOrder&) const = default;
};

struct StoreCatalogue {
  QList<StoreProduct> products;
  QString trouble;  // why some are missing
};

enum class PurchaseFailure { Unknown, UserCancelled, ValidationFailure, PurchasingUnavailable };

class PlatformStore : public Living {
 public:
  ~PlatformStore() override { EndLife(); }

  virtual QString Name() const = 0;
  virtual Task<RequestResult> Connect() = 0;
  virtual Task<StoreCatalogue> FetchProducts(QStringList ids) = 0;
  virtual Task<RequestResult> FetchPurchases() = 0;  // what isn't confirmed is reported as paid
  virtual void Purchase(const QString& productId) = 0;
  virtual Task<RequestResult> Confirm(StoreOrder order) = 0;  // from now on it forgets it

  Event<StoreOrder> paid;
  Event<QString, PurchaseFailure, QString> failed;  // the product, none if it isn't known; and for the log, why
  Event<QString> deferred;                          // somebody has to allow it first, such as a parent
};

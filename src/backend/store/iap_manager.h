// Packs of currency for real money, from the press on the button to the credit. The player has paid before he gets
// anything: so each paid order is kept until the account has answered, asked for again and again, and confirmed at
// the store only when the credit is safe. It's there only where the platform has a store.
#pragma once
#include <deque>
#include <memory>
#include <set>

#include "component.h"
#include "iap_item.h"
#include "iap_redeem_result.h"
#include "platform_store.h"

class IAPManager : public Component {
 public:
  static inline const PerGame<Ref<IAPManager>> Singleton;
  static constexpr double retryDelaySeconds = 20, maxRetryDelaySeconds = 300;

  static void Begin(std::unique_ptr<PlatformStore> store);  // once; it outlives all scenes

  // Home sets it when the account is there. A change of scene ends it, so nothing is credited meanwhile.
  static inline const PerGame<bool> IsAccountReady;

  enum class Start { Begun, StoreNotReady, UnknownProduct, AnotherInProgress };
  Start TryBuy(const QString& productId);
  void RetryUncreditedPurchases();

  QString PendingProductId;  // that the player is buying, until the first answer
  int UncreditedPurchaseCount() const { return int(queue.size() + parked.size()); }
  QString GetLocalizedPrice(const QString& productId) const;  // none if the store doesn't tell

  // The pack is missing if this version of the game doesn't know it.
  static inline const PerGame<Event<Asset<IAPItem>>> OnPurchaseSucceeded;  // also for one of an earlier day
  static inline const PerGame<Event<QString, PurchaseFailure, QString>> OnPurchaseFailedWithReason;
  static inline const PerGame<Event<Asset<IAPItem>, QString>> OnPurchaseAwaitingBackend;
  static inline const PerGame<Event<Asset<IAPItem>>> OnPurchaseDeferredByStore;
  static inline const PerGame<Event<>> OnStoreInitialized;  // the prices are there

 private:
  Task<> Connect();
  void OnPaid(StoreOrder order);
  void OnFailed(QString productId, PurchaseFailure reason, QString message);
  void OnDeferred(QString productId);

  bool TakesPlaceOfHeld(const StoreOrder& order);
  Task<> Drain();
  Task<IapRedeemResult> Redeem(StoreOrder order);
  void Settle(const StoreOrder& order, const IapRedeemResult& result);
  Task<> Confirm(StoreOrder order);
  Task<> RetryAfter(double seconds, Stop stop);
  bool ClearPending(const QString& productId);

  std::unique_ptr<PlatformStore> store;
  QList<StoreProduct> products;
  bool isReady = false, isDraining = false;
  std::deque<StoreOrder> queue;   // the oldest first
  std::deque<StoreOrder> parked;  // the account couldn't tell yet
  std::set<QString> seen;         // transactions
  double delay = retryDelaySeconds;
  Stop retry;
};

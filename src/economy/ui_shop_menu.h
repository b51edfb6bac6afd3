// The shop: offers of one kind, for the game's own currencies or, where the platform has a store, for real money.
#pragma once
#include "iap_manager.h"
#include "room.h"
#include "shop_category.h"
#include "shop_offer.h"
#include "todays_offers.h"

class UIShopMenu : public Room {
  Q_OBJECT
  SHOWN(QVariantList, kinds)
  SHOWN(int, kind)
  SHOWN(QVariantList, slotTabs)  // for what is worn: by where; with fewer than two there is nothing to choose
  SHOWN(int, slot, -1)
  SHOWN(bool, sellsPacks)  // for real money, at this moment
  SHOWN(bool, sellsToday)  // what goes again soon
  SHOWN(int, untilOffers)  // s, until others come
  SHOWN(int, untilPiece)
  SHOWN(double, scrolled)  // how far, when the room opens
  SHOWN(int, listed)
  SHOWN(QString, counts)
  SHOWN(QStringList, coins)   // icons of currencies that are sold here, beside those that one always sees
  SHOWN(ShopOffer, featured)  // without an id: nothing is for sale
  SHOWN(ShopOffer, shown)     // the player is asked whether he wants it
  SHOWN(QString, purchasing)  // the store is asked; what it says meanwhile
  SHOWN(QString, earned)      // the icon of the currency that was bought last
  SHOWN(int, purchases)       // of currencies, since the room was opened
  ROWS(ShopOffer, offers, itemId)

 public:
  static QStringList CurrenciesForSale();  // by their icons

  Q_INVOKABLE void ShowKind(int wanted);
  Q_INVOKABLE void ShowSlot(int wanted);
  Q_INVOKABLE void Scroll(double to);            // the player has
  Q_INVOKABLE void Show(const QString& itemId);  // none: closes it
  Q_INVOKABLE void Buy();

  void ShowToday();
  void Want(const QString& currency, double missing) override;

  bool CloseInside() override { return !std::exchange(shown, {}).itemId.isEmpty(); }
  void Update() override;

 protected:
  void Opened() override;
  void Read() override;
  double ReadingTime() const override { return sellsPacks ? 3 : 2.5; }
  void Undone(const QString& operation, const RequestResult& result) override;

 private:
  QList<ShopOffer> OffersOf(const ShopCategory& category);
  Task<> Purchase(ShopItem item);
  void BuyFlash(FlashOffer offer);
  void ReadTimes();
  void BuyPack(const QString& packId);
  void Await(const QString& packId);
  void Earn(const QString& title, const Asset<Currency>& currency);

  void OnPurchaseSucceeded(const Asset<IAPItem>& pack);
  void OnPurchaseFailed(const QString& packId, const PurchaseFailure& reason, const QString& message);
  void OnPurchaseAwaitingBackend(const Asset<IAPItem>& pack, const QString& reason);
  void OnPurchaseDeferred(const Asset<IAPItem>& pack);
  void OnStoreInitialized() { ReadSoon(); }
  void Answer(const QString& text, const QString& mood);

  double patience = 0;  // s of real time at which the store is no longer waited for
};

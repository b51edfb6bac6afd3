// What a craft has changed in the account, so that it can be taken back to the letter. Items are the very same
// afterwards: others may hold them too.
#pragma once
#include "owned_item.h"
#include "player_save.h"

class CraftLocalChange {
 public:
  void ChangeCurrency(const QString& currencyId, int amount);  // a gain is as much as the account may hold
  void RemoveCopies(const QStringList& guids);                 // with their levels, and from whoever wears them
  void MoveTier(const QString& guid, const QString& newTierId);
  QStringList Mint(const QString& itemId, const QString& tierId, int level, int count);

  // What the server hasn't destroyed.
  void RestoreRemovedExcept(const QStringList& destroyedByAuthority);
  void Undo();  // all; only once

  const QMap<QString, int>& CurrencyDeltas() const { return currencyDeltas; }  // what has really moved

 private:
  using Item = std::shared_ptr<PurchasedInventoryItem>;
  struct RemovedCopy {
    Item item;
    qsizetype place;  // in the list
    bool hadLevel;    // one was stored
    QList<HeroSlot> worn;
  };

  static void PutBack(const RemovedCopy& copy);

  std::vector<RemovedCopy> removed;
  PlayerSave::Owned<PurchasedInventoryItem> minted;
  QMap<QString, int> currencyDeltas;
  Item moved;
  QString tierBefore, tierAfter;
};

// As `PlayerSave` keeps it.
inline QString ItemLevelKey(const QString& guid) { return "ITEMLEVEL_" + guid; }

// Account records that `PlayerSave` stores. `Purchased` ones can also come from rewards and gifts.
#pragma once
#include <QDateTime>

#include "mail.h"

struct PurchasedCharacter {
  Q_GADGET
  FIELD(QString, characterId)
  bool operator==(const PurchasedCharacter&) const = default;
};

struct PurchasedIcon {
  Q_GADGET
  FIELD(QString, iconId)
  bool operator==(const PurchasedIcon&) const = default;
};

struct PurchasedFrame {
  Q_GADGET
  FIELD(QString, frameId)
  bool operator==(const PurchasedFrame&) const = default;
};

struct PurchasedShopItem {
  Q_GADGET
  FIELD(QString, itemId)
  bool operator==(const PurchasedShopItem&) const = default;
};

// An item in the player's inventory, whether it was bought, won or crafted.
struct PurchasedInventoryItem {
  Q_GADGET
  FIELD(QString, uniqueItemGuid)
  FIELD(QString, itemId)  // of its `InventoryItem`
  FIELD(int, itemLevel)
  FIELD(QString, rarityTierId)
  bool operator==(const PurchasedInventoryItem&) const = default;
  QMap<int, int> upgrades;  // unused
};

// Indices of the skins that a player has unlocked for one hero.
struct UnlockedSkinsData {
  Q_GADGET
  FIELD(QList<int>, unlockedSkins)
  bool operator==(const UnlockedSkinsData&) const = default;
};

// A date and time of which only the day is stored. After loading, the time is 0:00 UTC.
class TimeStoredAsDay {
 public:
  QDateTime ExactTimeOrDay(const QString& storedText) const;
  void Set(const QDateTime& value, QString& storedText);
  bool operator==(const TimeStoredAsDay&) const = default;

 private:
  QDateTime exact;
};

struct DailyRewardsData {
  Q_GADGET
  FIELD(QString, firstClaimDateString)
  FIELD(QString, lastClaimDateString)
  FIELD(QList<int>, claimedRewards)
  bool operator==(const DailyRewardsData&) const = default;

  QDateTime firstClaimDate() const { return first.ExactTimeOrDay(firstClaimDateString); }  // of the current cycle
  QDateTime lastClaimDate() const { return last.ExactTimeOrDay(lastClaimDateString); }
  void SetFirstClaimDate(const QDateTime& date) { first.Set(date, firstClaimDateString); }
  void SetLastClaimDate(const QDateTime& date) { last.Set(date, lastClaimDateString); }

 private:
  TimeStoredAsDay first, last;
};

struct NewPlayerRewardsData {
  Q_GADGET
  FIELD(QString, accountCreationDateString)  // first day of the calendar
  FIELD(QString, lastClaimDateString)
  FIELD(QList<int>, claimedRewards)
  bool operator==(const NewPlayerRewardsData&) const = default;

  QDateTime accountCreationDate() const { return created.ExactTimeOrDay(accountCreationDateString); }
  QDateTime lastClaimDate() const { return last.ExactTimeOrDay(lastClaimDateString); }
  void SetAccountCreationDate(const QDateTime& date) { created.Set(date, accountCreationDateString); }
  void SetLastClaimDate(const QDateTime& date) { last.Set(date, lastClaimDateString); }

 private:
  TimeStoredAsDay created, last;
};

struct LocalMailboxData {
  Q_GADGET
  FIELD(qint64, nextId, 1)
  FIELD(bool, welcomeSent)
  FIELD(QList<MailInboxItemDto>, mails)
  bool operator==(const LocalMailboxData&) const = default;
};

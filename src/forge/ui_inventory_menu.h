// The bag: all that the player owns, and one thing in full with the way to raise it.
#pragma once
#include "item_face.h"
#include "room.h"

struct ItemUpgradeOffer {
  Q_GADGET
  FIELD(QString, currency)  // by its icon; none: it is at the last level
  FIELD(int, price)
  FIELD(double, chance)  // percent
  bool operator==(const ItemUpgradeOffer&) const = default;
};

class UIInventoryMenu : public Room {
  Q_OBJECT
  SHOWN(QVariantList, kinds)
  SHOWN(int, kind)
  SHOWN(QStringList, sorts)
  SHOWN(int, sort)
  SHOWN(QList<ThingLook>, ranks)  // all, then each tier
  SHOWN(int, rank)                // 0: any
  SHOWN(bool, isSorting)
  SHOWN(int, total)
  SHOWN(int, wornCount)
  SHOWN(ItemFace, item)  // the chosen one
  SHOWN(int, levels)     // to which it can be raised
  SHOWN(QVariantList, figures)
  SHOWN(ItemUpgradeOffer, offer)
  SHOWN(int, raised)   // counts up each time that a thing has become better
  SHOWN(bool, isWorn)  // by the hero who is chosen for runs
  SHOWN(int, scrap)    // gold, for which it can be given away
  SHOWN(bool, isSure)  // the next press gives it away
  ROWS(ItemFace, items)

 public:
  Q_INVOKABLE void ShowKind(int wanted);
  Q_INVOKABLE void Sort(int wanted);
  Q_INVOKABLE void ShowRank(int wanted);
  Q_INVOKABLE void ShowSorting(bool on);
  Q_INVOKABLE void Choose(const QString& id);
  Q_INVOKABLE void Upgrade();
  Q_INVOKABLE void Wear();   // or takes it off
  Q_INVOKABLE void Scrap();  // with a second press, soon after

  bool CloseInside() override { return std::exchange(isSorting, false); }
  void Update() override { isSure = isSure && real().now < sureUntil; }

 protected:
  void Read() override;
  double ReadingTime() const override { return 3; }
  void Undone(const QString& operation, const RequestResult& result) override;

 private:
  Task<> UpgradeItem(QString guid);
  Task<> WearItem(QString guid);
  Task<> ScrapItem(QString guid);

  double sureUntil = 0;  // s of real time
};

// What lies on the anvil for a fusion: the one that climbs, and those that are used up for it. The forge proposes
// them, and the player may choose others.
#pragma once
#include "craft_rules.h"
#include "forge_stat.h"
#include "thing_look.h"

class FusionTable {
 public:
  static constexpr int basePlace = 0;  // the others follow

  void Follow(CraftContext now);  // the account, after it may have changed

  void ShowSlot(const QString& slot);        // things for this place of heroes alone; none: all
  void Choose(const QString& guid);          // it climbs, with what the forge proposes
  void Put(int place, const QString& guid);  // another one; who lies elsewhere changes places. None: clears it
  void Propose() { chosen.reset(); }

  const CraftPlan& Plan() const { return plan; }
  const OwnedItem* Base() const { return context.Find(base); }

  QList<ThingTile> Groups() const;  // all alike are one; those that are ready first
  QList<ThingTile> Parts() const;   // by place; none: it can't climb any more
  QList<ThingTile> Fitting(int place) const;
  ThingTile Result() const;
  QList<ForgeStat> Stats() const;
  QList<CraftRefund> Refunds() const { return context.RefundsOf(sacrifices); }  // of those that lie there
  QString LackAt(int place) const;   // in words: what would have to lie there
  QString Lacking() const;           // the same of the first place where nothing lies
  QMap<QString, int> Slots() const;  // how many things there are for each

 private:
  struct Group {
    const OwnedItem* best;  // its highest level is the base
    int usable;             // of what a fusion wants
    bool isReady;
  };

  void FindGroups();
  bool IsShown(const Group& group) const { return slot.isEmpty() || group.best->design->slot == slot; }

  CraftContext context;
  std::vector<Group> groups;
  QString slot, base;
  std::optional<QStringList> chosen;  // by the player, one for each place; an empty text for none
  QStringList sacrifices;
  CraftPlan plan;
};

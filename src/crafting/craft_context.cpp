#include "craft_context.h"

#include <tuple>

#include "craft_reason.h"

const OwnedItem* CraftContext::Find(const QString& guid) const {
  const auto found = std::ranges::find_if(Owned, [&](const OwnedItem& item) { return item.Guid() == guid; });
  return found == Owned.end() ? nullptr : &*found;
}

QString CraftContext::RefusalReason(const QStringList& chosenGuids, int requiredCount,
                                    const OwnedItem* base) const {
  if (chosenGuids.size() < requiredCount) return CraftReason::NotEnoughCopies;
  if (chosenGuids.size() > requiredCount) return CraftReason::InputMismatch;
  QStringList seen = {"", base ? base->Guid() : ""};
  for (const QString& guid : chosenGuids) {
    if (seen.contains(guid)) return CraftReason::InputMismatch;
    seen << guid;
    const OwnedItem* item = Find(guid);
    if (!item) return CraftReason::NotOwned;
    if (!item->design) return CraftReason::OutputItemMissing;
    if (!CanBeConsumed(*item) || (base && item->tier != base->tier)) return CraftReason::InputMismatch;
  }
  return "";
}

QList<CraftRefund> CraftContext::RefundsOf(const QStringList& guids) const {
  QMap<QString, int> paid;
  for (const QString& guid : guids) {
    const OwnedItem* item = Find(guid);
    if (!item || !item->design) continue;
    const QList<ItemUpgrade>& steps = item->design->itemUpgrades;
    for (const ItemUpgrade& step : steps.first(std::min<qsizetype>(item->level, steps.size())))
      paid[step.currencyTag] += step.upgradeCosts;
  }
  QList<CraftRefund> refunds;
  for (const auto& [currencyId, amount] : paid.asKeyValueRange())
    if (const int refund = Settings.ApplyRefundPercent(amount); refund > 0)
      refunds.push_back({currencyId, refund});
  return refunds;
}

bool IsLessValuable(const OwnedItem& item, const OwnedItem& other) {
  const auto rank = [](const OwnedItem& one) {
    return std::tuple(one.level, one.tier ? one.tier->order : -1, one.ItemId(), one.Guid());
  };
  return rank(item) < rank(other);
}

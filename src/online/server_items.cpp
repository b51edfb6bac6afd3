#include "server_items.h"

#include <QJsonArray>

#include "log.h"
#include "player_save.h"
#include "server_reply.h"

namespace {

QJsonValue FirstExisting(const QJsonObject& object, std::initializer_list<const char*> members) {
  for (const char* member : members)
    if (const QJsonValue value = object[QLatin1String(member)]; !value.isUndefined() && !value.isNull())
      return value;
  return {};
}

// Some responses have the rewards in a `reward` object.
QJsonObject RewardObjectIn(const QJsonObject& response) {
  return response["reward"].isObject() ? response["reward"].toObject() : response;
}

QJsonArray ItemsIn(const QJsonObject& response) {
  return FirstExisting(RewardObjectIn(response), {"inventory", "newInventoryItems"}).toArray();
}

}  // namespace

ServerBalances::Amounts BalancesIn(const QJsonObject& response) {
  ServerBalances::Amounts balances;
  for (const QJsonValue& one :
       FirstExisting(RewardObjectIn(response), {"balances", "currencies", "currencyGrants"}).toArray()) {
    const QString id = FirstExisting(one.toObject(), {"currency", "code", "currencyId"}).toString();
    const std::optional<int> balance = ServerReply::ToInt(one.toObject()["balance"]);
    if (balance && !id.isEmpty()) balances[id] = *balance;
  }
  return balances;
}

bool HasItems(const QJsonObject& response) { return !ItemsIn(response).isEmpty(); }

void AddItemsFrom(const QJsonObject& response) {
  int count = 0;
  for (const QJsonValue& one : ItemsIn(response)) {
    const QJsonObject row = one.toObject();
    PurchasedInventoryItem item;
    item.uniqueItemGuid = FirstExisting(row, {"uniqueItemGuid", "guid"}).toString();
    item.itemId = row["templateItemId"].toString();
    item.itemLevel = ServerReply::ToInt(row["itemLevel"]).value_or(0);
    item.rarityTierId = row["rarityTierId"].toString();
    const auto isThis = [&](const auto& owned) { return owned->uniqueItemGuid == item.uniqueItemGuid; };
    if (item.uniqueItemGuid.isEmpty() || item.itemId.isEmpty() ||
        std::ranges::any_of(PlayerSave::GetInventoryItems(), isThis))
      continue;
    PlayerSave::AddInventoryItem(item);
    if (item.itemLevel != 0) PlayerSave::SetItemUpgradeLevel(item.uniqueItemGuid, item.itemLevel);
    ++count;
  }
  if (count == 0) return;
  WriteLog(Log::Level::Info, "ServerItems", "Added " + std::to_string(count) + " inventory copies.");
  PlayerSave::NotifyInventoryChanged();
}

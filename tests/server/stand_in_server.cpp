#include "stand_in_server.h"

#include <QJsonArray>
#include <QJsonDocument>

#include "account_load.h"
#include "account_start.h"
#include "backend_manager.h"
#include "game_instance.h"
#include "pending_rewards.h"
#include "player_save.h"
#include "server_reply.h"

namespace {

template <class Record, class Id> QStringList Ids(const PlayerSave::Owned<Record>& list, Id Record::*id) {
  QStringList ids;
  for (const auto& one : list) ids << (*one).*id;
  return ids;
}

PlayerCharacterDataDto HeroOf(const CharacterData& data) {
  const int id = data.characterId;
  PlayerCharacterDataDto hero{.characterId = id,
                              .level = PlayerSave::GetCharacterLevel(id),
                              .currentExp = PlayerSave::GetCharacterCurrentExp(id),
                              .masteryLevel = PlayerSave::GetCharacterMasteryLevel(id),
                              .masteryCurrentExp = PlayerSave::GetCharacterCurrentMasteryExp(id)};
  if (const int skin = PlayerSave::GetCharacterSkin(id); skin >= 0) hero.selectedSkinId = QString::number(skin);
  for (const QString& slot : data.itemSlots + data.runeSlots)
    hero.itemSlots[slot] = PlayerSave::GetCharacterSlotItem(id, slot);
  for (const auto& [stat, level] : PlayerSave::LoadAllCharacterUpgradeLevels(id).asKeyValueRange())
    hero.upgrades[NameOf(stat)] = level;
  hero.unlockedSkins = PlayerSave::LoadCharacterUnlockedSkins(id);
  return hero;
}

InitDto Whole() {
  const GameInstance& data = *GameInstance::Singleton;
  InitDto init;
  init.profile = {PlayerSave::GetPlayerName(),         PlayerSave::GetSelectedCharacter(),
                  PlayerSave::GetFavouriteCharacter(), PlayerSave::GetPlayerIcon(),
                  PlayerSave::GetPlayerFrame(),        PlayerSave::GetAccountLevel(),
                  PlayerSave::GetAccountCurrentExp()};
  for (const Asset<Currency>& coin : data.currencyData)
    init.currencies << CurrencyDto{coin->coinID, PlayerSave::GetCurrency(coin->coinID)};
  init.owned.shopItemIds = Ids(PlayerSave::GetShopItems(), &PurchasedShopItem::itemId);
  init.owned.iconIds = Ids(PlayerSave::GetIcons(), &PurchasedIcon::iconId);
  init.owned.frameIds = Ids(PlayerSave::GetFrames(), &PurchasedFrame::frameId);
  for (const QString& id : Ids(PlayerSave::GetCharacters(), &PurchasedCharacter::characterId))
    init.owned.characterIds << id.toInt();
  for (const auto& item : PlayerSave::GetInventoryItems())
    init.owned.inventoryItems << InventoryDto{item->uniqueItemGuid, item->itemId,
                                              PlayerSave::GetItemUpgradeLevel(item->uniqueItemGuid),
                                              item->rarityTierId};
  for (const Asset<CharacterData>& hero : data.characterData) init.charactersData << HeroOf(*hero);
  for (const Asset<QuestItem>& quest : data.questData)
    init.progress.quests << QuestProgressDto{quest->questId, PlayerSave::LoadQuestProgress(quest->questId),
                                             PlayerSave::IsQuestCompleted(quest->questId), "Single"};
  init.progress.unlockedMaps = PlayerSave::GetUnlockedMaps();
  init.progress.score = PlayerSave::GetScore();
  const PlayerSave::BattlePassProgress pass = PlayerSave::GetBattlePassProgress();
  QList<int> claimed;
  for (const QString& id : PlayerSave::LoadClaimedPassRewards()) claimed << BitOfPassReward(id);
  init.progress.battlePass = {pass.level, pass.xp, pass.premium, ListToBitMask(claimed)};
  if (const auto start = PlayerSave::TryGetBattlePassSeasonStartUtc())
    init.progress.battlePassMeta = {PlayerSave::GetBattlePassCurrentSeason(), start->toString(Qt::ISODate),
                                    int(start->daysTo(*PlayerSave::TryGetBattlePassSeasonEndUtc()))};
  init.usedCoupons = PlayerSave::GetUsedCoupons();
  init.claimedMapRewards = PlayerSave::LoadClaimedMapRewards();
  return init;
}

QJsonArray Balances() {
  QJsonArray all;
  for (const Asset<Currency>& coin : GameInstance::Singleton->currencyData)
    all << QJsonObject{{"currency", coin->coinID}, {"balance", PlayerSave::GetCurrency(coin->coinID)}};
  return all;
}

// The offline backend answers at once.
RequestResult Do(const QString& path, const QJsonObject& body) {
  IBackendService& rules = **BackendManager::Service;
  const int hero = body["characterId"].toInt();
  const auto done = [](const Task<RequestResult>& task) {
    RequestResult result = RequestResult::Fail("err");
    [](Task<RequestResult> task,
       RequestResult* result) -> Task<> { *result = co_await task; }(task, &result).Detach();
    return result;
  };
  if (path == "auth/profile/name") return done(rules.ChangePlayerNameAsync(body["newName"].toString()));
  if (path == "auth/profile/icon") return done(rules.ChangePlayerIconAsync(body["iconId"].toString()));
  if (path == "auth/profile/frame") return done(rules.ChangePlayerFrameAsync(body["frameId"].toString()));
  if (path == "auth/character/select") return done(rules.UpdateSelectedCharacterAsync(hero));
  if (path == "auth/character/favourite") return done(rules.UpdatePlayerCharacterFavouriteAsync(hero));
  if (path == "auth/character/unlock-skin")
    return done(rules.UnlockCharacterSkin(hero, body["skinIndex"].toInt()));
  if (path == "auth/character/set-skin") return done(rules.UpdateCharacterSkin(hero, body["skinIndex"].toInt()));
  if (path == "auth/character/levelup") return done(rules.UpdateCharacterLevelUP(hero));
  if (path == "auth/character/slot")
    return done(rules.SetCharacterItemAsync(hero, body["slotName"].toString(), body["guid"].toString()));
  if (path == "auth/character/delete-item")
    return done(rules.DeletePurchasedInventoryItemAsync(body["guid"].toString()));
  if (path == "auth/purchase/shop") {
    for (const Asset<ShopItem>& offer : GameInstance::Singleton->shopData)
      if (offer->itemId == body["itemId"].toString()) return done(rules.PurchaseShopItemAsync(*offer));
    return RequestResult::Fail("0");
  }
  if (path == "auth/purchase/battlepass/premium") return done(rules.UnlockBattlePassPremiumAsync());
  if (path == "auth/purchase/battlepass/claim")
    for (const Asset<BattlePassItem>& reward : GameInstance::Singleton->battlePassData)
      if (reward->passId == body["passId"].toString()) return done(rules.ClaimBattlePassRewardAsync(*reward));
  if (path == "auth/coupon/redeem") return done(rules.RedeemCouponAsync(body["code"].toString()));
  if (path == "auth/inventory/upgrade-item") return done(rules.UpgradeInventoryItemAsync(body["guid"].toString()));
  if (path == "auth/progress/quest/complete") return done(rules.CompleteQuestAsync(body["questId"].toInt()));
  if (path == "auth/progress/quest/refresh") return done(rules.RefreshQuestLevelProgressAsync());
  if (path == "auth/progress/session")
    return done(rules.CompleteGameSessionAsync(
        FromJson<EndGameSessionData>(QJsonDocument(body).toJson(QJsonDocument::Compact))));
  if (path == "auth/map-rewards/claim")
    return done(rules.ApplyMapRewardsAsync({body["mapId"].toInt(), hero, body["pvpModeKey"].toString()}));
  if (const QStringList parts = path.split('/'); parts.size() == 5 && parts[3] == "upgrade")
    for (const StatUpgrade& upgrade :
         GameInstance::Singleton->GetCharacterDataById(parts[2].toInt())->statUpgrades)
      if (NameOf(upgrade.statType) == parts[4])
        return done(rules.UpdateCharacterStatUpgradeAsync(upgrade, parts[2].toInt()));
  return RequestResult::Fail("unknown_route");
}

}  // namespace

HttpAnswer StandInServer::Json(const QJsonObject& object, int status) {
  return {status, QJsonDocument(object).toJson(QJsonDocument::Compact)};
}

StandInServer::Account* StandInServer::Find(int userId) {
  return userId < 1 || userId > int(accounts.size()) ? nullptr : &accounts[std::size_t(userId - 1)];
}

QString StandInServer::NameOf(int userId) {
  return (*Find(userId))([] { return PlayerSave::GetPlayerName(); });
}

StandInServer::Account& StandInServer::Register(const QString& email, const QString& password) {
  Account& account = accounts.emplace_back();
  account.id = int(accounts.size());
  account.email = email;
  account.password = password;
  account.game = std::make_unique<Game>(unsigned(account.id));
  account([] {
    BackendManager::Start({.option = BackendOption::Offline});
    PrepareAccount();
  });
  return account;
}

std::optional<StandInServer::Trouble> StandInServer::TroubleWith(const QString& path) {
  for (Planned& one : troubles)
    if (one.times > 0 && path.startsWith(one.path)) return --one.times, one.trouble;
  return {};
}

StandInServer::Account* StandInServer::Owner(const QByteArray& token) {
  for (Account& account : accounts)
    if (!token.isEmpty() && account.token == token) return &account;
  return nullptr;
}

HttpAnswer StandInServer::Handle(const HttpRequest& request) {
  heard.push_back(request);
  const std::optional<Trouble> trouble = TroubleWith(request.path);
  if (trouble == Trouble::LoseBefore) return {};
  if (trouble == Trouble::SpeakHtml) return {200, "<html>Welcome to our hotel</html>"};
  if (trouble == Trouble::Refuse) return Json({{"success", false}, {"code", "refused"}});
  const bool isLogin =
      request.path == "auth/login" || request.path == "auth/register" || request.path == "auth/anonymous";
  Account* const owner = Owner(request.token);
  const HttpAnswer answer = isLogin  ? SignIn(request)
                            : !owner ? Json({{"error", "unauthorized"}}, 401)
                                     : Serve(*owner, request);
  return trouble == Trouble::LoseAfter ? HttpAnswer() : answer;
}

HttpAnswer StandInServer::SignIn(const HttpRequest& request) {
  const QJsonObject body = QJsonDocument::fromJson(request.body).object();
  const QString email = body["email"].toString(), password = body["password"].toString();
  const auto known = std::ranges::find(accounts, email, &Account::email);
  Account* account = known == accounts.end() ? nullptr : &*known;
  if (request.path == "auth/register") {
    if (account) return Json({{"error", "EMAIL_ALREADY_IN_USE"}}, 409);
    account = &Register(email, password);
  } else if (request.path == "auth/anonymous") {
    const QString name = "guest" + QString::number(accounts.size() + 1) + "@guests.invalid";
    account = &Register(name, "guest-" + QString::number(accounts.size() + 1));
  } else if (!account || account->password != password) {
    return Json({{"error", "invalid_credentials"}}, 401);
  }
  account->token = "token-" + QByteArray::number(account->id) + "-" + QByteArray::number(int(heard.size()));
  return Json({{"token", QString(account->token)},
               {"user", QJsonObject{{"id", account->id},
                                    {"banned", account->isBanned},
                                    {"email", account->email},
                                    {"guestPass", account->password}}}});
}

HttpAnswer StandInServer::Serve(const Account& account, const HttpRequest& request) {
  if (request.path.startsWith("auth/friends/")) return friends.Handle(account.id, request);
  if (request.path.startsWith("presence/")) return channels.Handle(account.id, request);
  if (StandInStaff::Knows(request.path)) return staff.Handle(account.id, request);
  const QJsonObject body = QJsonDocument::fromJson(request.body).object();
  return account([&] {
    if (request.path.startsWith("auth/guild/")) return guilds.Handle(account.id, request);
    if (request.path == "auth/init") return HttpAnswer{200, ToJson(Whole())};
    if (request.path == "auth/map-rewards/pending") return HttpAnswer{200, ToJson(GetPendingCompletionRewards())};
    if (request.path == "auth/ranking/my") return Json({{"rank", 1}});
    const auto before = PlayerSave::GetInventoryItems();
    const RequestResult result = Do(request.path, body);
    if (!result.Success) return Json({{"success", false}, {"code", result.Reason}});
    if (request.path == "auth/progress/session") guilds.Report(account.id, body);
    QJsonArray made;
    for (const auto& item : PlayerSave::GetInventoryItems())
      if (!before.contains(item))
        made << QJsonObject{{"uniqueItemGuid", item->uniqueItemGuid},
                            {"templateItemId", item->itemId},
                            {"itemLevel", PlayerSave::GetItemUpgradeLevel(item->uniqueItemGuid)},
                            {"rarityTierId", item->rarityTierId}};
    return Json({{"success", true}, {"reason", result.Reason}, {"balances", Balances()}, {"inventory", made}});
  });
}

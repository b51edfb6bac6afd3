// The account at a game server. What the offline rules allow is done here at once and sent in its turn; if the
// server refuses, exactly that is undone. What only the server can decide is asked first.
#pragma once
#include <QJsonObject>

#include "game_server.h"
#include "i_backend_service.h"
#include "server_reply.h"

class OnlineBackendService : public IBackendService {
 public:
  static void SignUp();  // for the option `WebSocketSql`

  explicit OnlineBackendService(std::unique_ptr<HttpLine> line);

  BackendOption Option() const override { return BackendOption::WebSocketSql; }

  // The login (online_backend_service.cpp)
  Task<RequestResult> AccountLogin(QString email, QString pass) override;
  Task<RequestResult> AccountRegister(QString email, QString pass, QString confirmPass) override;
  Task<RequestResult> PlayAsGuest() override;
  Task<bool> TryAutoLoginAsync() override;
  int GetUserId() override;
  Task<> Logout() override;
  Task<RequestResult> LoadAllAccountDataAsync() override { return Load(false); }

  // The profile, heroes and things (requests/belongings.cpp)
  Task<RequestResult> ChangePlayerNameAsync(QString newName) override;
  Task<RequestResult> ChangePlayerIconAsync(QString iconId) override;
  Task<RequestResult> ChangePlayerFrameAsync(QString frameId) override;
  Task<RequestResult> UpdateSelectedCharacterAsync(int characterId) override;
  Task<RequestResult> UpdatePlayerCharacterFavouriteAsync(int characterId) override;
  Task<RequestResult> UnlockCharacterSkin(int characterId, int skinId) override;
  Task<RequestResult> UpdateCharacterSkin(int characterId, int skinId) override;
  Task<RequestResult> UpdateCharacterLevelUP(int characterId) override;
  Task<RequestResult> UpdateCharacterStatUpgradeAsync(StatUpgrade statUpgrade, int characterId) override;
  Task<RequestResult> SetCharacterItemAsync(int characterId, QString slotName, QString uniqueItemGuid) override;
  Task<RequestResult> DeletePurchasedInventoryItemAsync(QString uniqueItemGuid) override;

  // What is bought, claimed and raised (requests/rewards.cpp)
  Task<RequestResult> PurchaseShopItemAsync(ShopItem shopItem) override;
  Task<RequestResult> UnlockBattlePassPremiumAsync() override;
  Task<RequestResult> ClaimBattlePassRewardAsync(BattlePassItem reward) override;
  Task<RequestResult> ClaimDailyRewardAsync(int day, BattlePassItem reward) override;
  Task<RequestResult> ClaimNewPlayerRewardAsync(int day, BattlePassItem reward) override;
  Task<RequestResult> ApplyMapRewardsAsync(MapCompletionRewardData claim) override;
  Task<PendingCompletionRewardsResponse> GetPendingCompletionRewardsAsync() override;
  Task<RequestResult> RedeemCouponAsync(QString code) override;
  Task<RequestResult> UpgradeInventoryItemAsync(QString uniqueItemGuid) override;

  // Runs, quests and the ranking (requests/progress.cpp)
  Task<RequestResult> CompleteGameSessionAsync(EndGameSessionData run) override;
  Task<RequestResult> CompleteQuestAsync(int questId) override;
  Task<RequestResult> RefreshQuestLevelProgressAsync() override;
  Task<QList<RankingRow>> GetTopPlayersAsync(int limit) override;
  Task<int> GetPlayerRankAsync() override;

 private:
  using Rule = std::function<RequestResult()>;

  Task<RequestResult> Load(bool isLogin);
  Task<RequestResult> Enter(Task<RequestResult> login);

  // Does it here, and tells the server in its turn. After a refusal and its undo, `refused` hears why.
  using Refused = std::function<void(const QString& reason)>;
  Task<RequestResult> Optimistic(const QString& operation, const QString& path, const QJsonObject& body,
                                 const Rule& rule, const Refused& refused = {});
  // Asks the server first, in the line of writes.
  Task<ServerReply> Ask(QString operation, QByteArray method, QString path, std::optional<QJsonObject> body);
};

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

 private:
  using Rule = std::function<RequestResult()>;

  Task<RequestResult> Load(bool isLogin);
  Task<RequestResult> Enter(Task<RequestResult> login);

  // Does it here, and tells the server in its turn.
  Task<RequestResult> Optimistic(const QString& operation, const QString& path, const QJsonObject& body,
                                 const Rule& rule);
  // Asks the server first, in the line of writes.
  Task<ServerReply> Ask(QString operation, QByteArray method, QString path, std::optional<QJsonObject> body);
};

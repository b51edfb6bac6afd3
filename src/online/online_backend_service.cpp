#include "online_backend_service.h"

#include <QJsonDocument>

#include "account_change.h"
#include "account_load.h"
#include "backend_manager.h"
#include "mailbox_state.h"
#include "optimistic_sync.h"
#include "server_items.h"
#include "server_login.h"
#include "web_channels.h"
#include "web_line.h"

namespace {

QByteArray Compact(const QJsonObject& body) { return QJsonDocument(body).toJson(QJsonDocument::Compact); }

}  // namespace

void OnlineBackendService::SignUp() {
  BackendManager::SignUp(BackendOption::WebSocketSql, [](const BackendSettings& settings) {
    *channelLine = std::make_unique<WebChannels>(settings.serverUrl);
    return std::make_unique<OnlineBackendService>(std::make_unique<WebLine>(settings.serverUrl));
  });
}

OnlineBackendService::OnlineBackendService(std::unique_ptr<HttpLine> line) { http->line = std::move(line); }

int OnlineBackendService::GetUserId() { return serverLogin->UserId(); }

Task<RequestResult> OnlineBackendService::AccountLogin(QString email, QString pass) {
  return Enter(serverLogin->Login(email, pass));
}

Task<RequestResult> OnlineBackendService::AccountRegister(QString email, QString pass, QString confirmPass) {
  if (pass != confirmPass) return Ready(RequestResult::Fail("PASSWORD_MISMATCH"));
  return Enter(serverLogin->Register(email, pass));
}

Task<RequestResult> OnlineBackendService::PlayAsGuest() { return Enter(serverLogin->LoginGuest()); }

Task<RequestResult> OnlineBackendService::Enter(Task<RequestResult> login) {
  const RequestResult result = co_await login;
  co_return result.Success ? co_await Load(true) : result;
}

// With the token that is kept; only if the server refuses that, with the password.
Task<bool> OnlineBackendService::TryAutoLoginAsync() {
  if (!serverLogin->RestoreToken()) co_return false;
  const RequestResult result = co_await Load(true);
  if (result.Reason != "token_refused") co_return result.Success;
  co_return (co_await Enter(serverLogin->LoginAsStored())).Success;
}

// All or nothing: an answer that can't be used leaves the account that is here.
Task<RequestResult> OnlineBackendService::Load(bool isLogin) {
  const ServerReply reply(co_await http->Send("GET", "auth/init"));
  if (reply.Status() == 401 || reply.Status() == 403) co_return RequestResult::Fail("token_refused");
  if (!reply.HasArrived()) co_return RequestResult::Fail(ServerReply::noAnswer);
  const std::optional<InitDto> account = reply.Accepted() ? ReadAccount(reply.Json()) : std::nullopt;
  if (!account) co_return RequestResult::Fail("load_failed");
  if (account->ban.isBanned) {
    serverLogin->TakeBan(account->ban);
    co_return RequestResult::Fail("ACCOUNT_BANNED");
  }
  if (isLogin) {  // nothing of another one may be left
    OptimisticSync::Forget();
    SecurePrefs::ClearSecurePrefsData();
  }
  ApplyAccount(*account);
  if (isLogin) MeetOthers();
  co_return RequestResult::Ok();
}

Task<> OnlineBackendService::Logout() {
  constexpr float patience = 3;  // s
  co_await OptimisticSync::FlushAsync(patience);
  MailboxState::Clear();
  serverLogin->SignOut();
}

Task<RequestResult> OnlineBackendService::Optimistic(const QString& operation, const QString& path,
                                                     const QJsonObject& body, const Rule& rule,
                                                     const Refused& refused) {
  const auto change = std::make_shared<AccountChange>();
  const RequestResult result = rule();
  if (!result.Success) return Ready(result);
  change->Capture();
  const auto answer = std::make_shared<QJsonObject>();
  const auto send = [=]() -> Task<RequestResult> {
    const Completion<HttpAnswer> sent = http->Send("POST", path, Compact(body));
    return [](Completion<HttpAnswer> sent, std::shared_ptr<QJsonObject> answer) -> Task<RequestResult> {
      const ServerReply reply(co_await sent);
      *answer = reply.Json();
      co_return reply.Result();
    }(sent, answer);
  };
  OptimisticSync::Enqueue(
      operation, send,
      [=](const RequestResult& why) {
        change->Undo();
        if (refused) refused(why.Reason);
      },
      [=](const RequestResult&) {
        serverBalances->Accepted(change->Balances(), BalancesIn(*answer));
        TakeItems(*answer);
      });
  return Ready(result);
}

Task<ServerReply> OnlineBackendService::Ask(QString operation, QByteArray method, QString path,
                                            std::optional<QJsonObject> body) {
  const auto reply = std::make_shared<ServerReply>(HttpAnswer());
  const Completion<> answered;
  writeLine->Add(
      operation,
      [=]() -> Task<RequestResult> {
        return [](Completion<HttpAnswer> sent, std::shared_ptr<ServerReply> reply) -> Task<RequestResult> {
          *reply = ServerReply(co_await sent);
          co_return reply->Result();
        }(http->Send(method, path, body ? Compact(*body) : QByteArray()), reply);
      },
      [=](const RequestResult&) { answered.Complete(); });
  co_await answered;
  co_return *reply;
}

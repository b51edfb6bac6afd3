// What others ask of the server, beside the account. Without one there is nothing to tell, and nothing gets
// through.
#pragma once
#include <QJsonObject>

#include "account_records.h"
#include "per_game.h"
#include "provided.h"
#include "recharge.h"
#include "request_result.h"
#include "task.h"

struct ServerAnswer {
  bool arrived = false;    // with a status of success
  QString text;            // what it said, or why nothing came
  bool neverLeft = false;  // the question: so the server hasn't done it
};

struct GameServer {
  virtual ~GameServer() = default;
  virtual BanSnapshotDto Ban() const { return {}; }    // as the last login told it
  virtual QString LoginRefusal() const { return {}; }  // why the last one came to nothing; none: it didn't
  virtual bool IsSignedIn() const { return false; }

  // "POST", "auth/craft/fuse". The path is relative to the server's address; without a body none is sent.
  virtual Task<ServerAnswer> Send(const QString& method, const QString& path,
                                  const std::optional<QJsonObject>& body = {}) {
    (void)method, (void)path, (void)body;
    co_return ServerAnswer{false, "not_signed_in"};
  }

  virtual std::optional<NextRefill> RefillOf(const QString& coinId) const {
    (void)coinId;
    return {};
  }
  // Each reason is for the log alone.
  virtual Task<RequestResult> ReloadOwned() {
    co_return RequestResult::Fail("no_backend");
  }  // heroes, items, offers …
  virtual Task<RequestResult> RestartRefill() {
    co_return RequestResult::Fail("no_backend");
  }  // asks for all balances that refill
  virtual Task<RequestResult> PushSave() {
    co_return RequestResult::Fail("no_backend");
  }  // the copy kept there, now
};
inline const PerGame<Provided<GameServer>> gameServer;

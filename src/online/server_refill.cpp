#include "server_refill.h"

#include "dates.h"
#include "game.h"
#include "game_instance.h"
#include "http.h"
#include "player_save.h"
#include "server_balances.h"
#include "server_reply.h"
#include "server_write_queue.h"

namespace {

double Now() { return Game::Current().real.now; }

}  // namespace

bool ServerRefill::IsRefillable(const QString& coinId) {
  return std::ranges::any_of(GameInstance::Singleton->currencyData, [&](const Asset<Currency>& one) {
    return one->coinID == coinId && one->isRechargeableCurrency;
  });
}

double ServerRefill::State::SecondsLeft() const { return double(wallClock->now().msecsTo(due)) / 1000; }

Task<RequestResult> ServerRefill::ReloadCurrencies() {
  nextReload = Now() + MinSyncIntervalSeconds;
  const ServerReply reply(co_await http->Send("GET", "auth/currency/recharge"));
  if (reply.IsExplicitSuccess()) {
    isKnown = true;
    Apply(reply.Json()["currencies"].toArray());
    co_return RequestResult::Ok();
  }
  if (!reply.HasArrived())
    WriteLog(Log::Level::Warning, "ServerRefill",
             "[WebsocketRecharge] Could not sync the recharge state: " + reply.Reason().toStdString());
  nextReload = Now() + MinSyncIntervalSeconds + FailureBackoffSeconds;
  co_return reply.Result({"reason"});
}

void ServerRefill::Apply(const QJsonArray& currencies) {
  for (const QJsonValue& one : currencies) {
    const QString coinId = one["code"].toString();
    const std::optional<int> balance = ServerReply::ToInt(one["balance"]);
    if (!IsRefillable(coinId) || !balance) continue;
    serverBalances->AddServerChangesToWallet({{coinId, *balance}});
    const double seconds = std::clamp(one["secondsToNext"].toDouble(), 0., 1e9);
    states[coinId] = {.atMax = one["atMax"].toBool(),
                      .due = wallClock->now().addMSecs(qint64(seconds * 1000)),
                      .lastBalance = PlayerSave::GetCurrency(coinId)};
  }
}

bool ServerRefill::IsOutdated() const {
  for (const auto& [coinId, state] : states.asKeyValueRange())
    if ((!state.atMax && state.SecondsLeft() <= -TickMarginSeconds) ||
        PlayerSave::GetCurrency(coinId) != state.lastBalance)
      return true;
  return false;
}

void ServerRefill::Update() {
  if (isQueued || Now() < nextReload || (isKnown && !IsOutdated())) return;
  isQueued = true;
  serverWriteQueue->Add(
      "Refill", [this] { return ReloadCurrencies(); }, [this](const RequestResult&) { isQueued = false; });
}

std::optional<NextRefill> ServerRefill::NextRefillOf(const QString& coinId) const {
  const auto state = states.find(coinId);
  if (state == states.end()) return {};
  return NextRefill{.atMax = state->atMax, .seconds = std::max(state->SecondsLeft(), 0.)};
}

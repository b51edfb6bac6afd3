// Currencies that refill at the server. It adds what is due; here one sees how long that takes.
#pragma once
#include <QDateTime>
#include <QJsonArray>
#include <QMap>

#include "per_game.h"
#include "recharge.h"
#include "request_result.h"
#include "task.h"

class ServerRefill {
 public:
  static constexpr double MinSyncIntervalSeconds = 2, TickMarginSeconds = .25, FailureBackoffSeconds = 10;

  static bool Refills(const QString& coinId);

  Task<RequestResult> Ask();  // in a turn of the line of writes
  void Update();              // now and then: asks if one is due, or something has been spent
  std::optional<NextRefill> NextOf(const QString& coinId) const;

 private:
  struct State {
    bool atMax = false;
    QDateTime due;  // the next one
    int seen = 0;   // the balance

    double Seconds() const;  // until then
  };
  bool IsOutdated() const;
  void Apply(const QJsonArray& currencies);

  QMap<QString, State> states;
  double nextAsk = 0;  // s of real time
  bool isQueued = false, isKnown = false;
};
inline const PerGame<ServerRefill> serverRefill;

// Currencies that refill as time goes by, also while the game is closed, up to their maximum. Gifts may exceed it.
#pragma once
#include <QString>
#include <optional>

void RefillCurrencies();  // with what is due by now

struct NextRefill {
  bool atMax = false;
  double seconds = 0;
};
std::optional<NextRefill> TryGetSecondsToNextTick(const QString& coinId);  // none if it doesn't refill

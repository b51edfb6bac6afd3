#include "rewarded_video.h"

#include "coins.h"
#include "dates.h"
#include "monetization_manager.h"
#include "preferences.h"
#include "reward_account.h"

namespace {

const QString dayKey = "korvath.wheel.video.day";

QString Today() { return wallClock->now().toLocalTime().date().toString("yyyyMMdd"); }

Task<bool> Show() {
  if (!RewardedVideo::Available()) co_return false;
  co_return co_await (*RewardedVideo::Provider)();
}

}  // namespace

Task<bool> RewardedVideo::WatchForKey() {
  const bool isEarned = co_await Show();
  if (isEarned) MonetizationManager::EarnUpToLimit(coins::Keys, 1);
  co_return isEarned;
}

bool RewardedVideo::IsTokenVideoUsedToday() { return preferences->Text(dayKey) == Today(); }

Task<bool> RewardedVideo::WatchForToken() {
  if (IsTokenVideoUsedToday() || !co_await Show() || IsTokenVideoUsedToday()) co_return false;
  preferences->SetText(dayKey, Today());
  preferences->Save();
  MonetizationManager::EarnUpToLimit(coins::WheelTokens, 1);
  co_return true;
}

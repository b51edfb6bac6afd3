#include "home_chest_widget.h"

#include "audio_manager.h"
#include "build_cost.h"
#include "chest_open_panel.h"
#include "coins.h"
#include "core_chest_account.h"
#include "core_chests.h"
#include "core_skins.h"
#include "game_server.h"
#include "language_manager.h"
#include "recharge.h"
#include "reward_account.h"
#include "rewarded_video.h"

namespace {

using ProgressionAccount::Keys;

}  // namespace

int HomeChestWidget::ReadyCount() {
  return SaturatingAdd(Keys() / ProgressionAccount::KeysForChest,
                       CoreSkins::HasAll() ? 0 : CoreChestAccount::Chests());
}

void HomeChestWidget::RefreshContent() {
  keys = Keys();
  keysNeeded = ProgressionAccount::KeysForChest;
  keyPrice = ProgressionAccount::DiamondsForKey;
  coreChests = CoreChestAccount::Chests();
  canOpenCore = coreChests > 0 && !CoreSkins::HasAll();
  hasVideo = RewardedVideo::Available();
  UpdateKeyCountdown();
}

void HomeChestWidget::UpdateKeyCountdown() {
  std::optional<NextRefill> next = gameServer->NextRefillFromServer(coins::Keys);
  if (!next) next = TryGetSecondsToNextTick(coins::Keys);
  untilKey = next && !next->atMax ? int(std::ceil(next->seconds)) : -1;
}

void HomeChestWidget::Update() { UpdateKeyCountdown(); }

void HomeChestWidget::OpenDaily() {
  RunSafely([&] {
    if (const auto chest = ProgressionAccount::OpenDailyChest()) ChestOpenPanel::ShowChests({*chest});
  });
}

void HomeChestWidget::BuyKey() {
  RunSafely([&] {
    if (ProgressionAccount::BuyKeys(1).Success) AudioManager::Singleton->PlayAudio("purchase", "master");
  });
}

void HomeChestWidget::Video() {
  RunSafely([&] { WatchVideoForKey().Detach(); });
}

Task<> HomeChestWidget::WatchVideoForKey() {
  const BusyGuard busyGuard(*this);
  if (busyGuard) co_await RewardedVideo::WatchForKey();
}

void HomeChestWidget::OpenCore() {
  RunSafely([&] {
    const auto opening = CoreChestAccount::Open();
    if (!opening) return;
    const ChestReward found{
        .pieces = {{opening->skinId.toStdString(), PieceKind::Nucleo, PieceRarity::Raro, opening->gained}}};
    ChestOpenPanel::ShowCoreChest(
        found, opening->completed ? Tr("A new look for the core!")
                                  : FillPattern("{0} · {1}/{2}",
                                                {Tr("Core chest"), opening->total, CoreChests::FragmentsPerSkin}));
  });
}

// The wheel: a token turns it once. What it brings is the player's before it turns; it only shows it.
#pragma once
#include "reward_account.h"
#include "room.h"

class DailyWheelPanel : public Room {
  Q_OBJECT
  SHOWN(QVariantList, prizes)  // `RewardTile`s, as they follow each other against the clock
  SHOWN(int, tokens)
  SHOWN(int, tokenPrice)  // diamonds
  SHOWN(double, angle)    // to which it turns; degrees
  SHOWN(bool, isSpinning)
  SHOWN(int, unseenGold)  // that it has brought, as long as it turns: the purse would tell it before
  SHOWN(bool, hasVideo)   // that brings a turn today

 public:
  static constexpr double spinSeconds = 3.5;

  static int ReadyCount();

  Q_INVOKABLE void Spin();
  Q_INVOKABLE void BuyToken();
  Q_INVOKABLE void VideoSpin();

  bool CloseInside() override { return isSpinning; }
  void Update() override;

 protected:
  void Opened() override;
  void Read() override;

 private:
  Task<> WatchAndSpin();

  ProgressionAccount::WheelSpin spin;
  double landsAt = 0;  // s of real time
};

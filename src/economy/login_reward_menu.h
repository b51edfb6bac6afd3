// The two calendars: what each day brings, and the way to collect it.
#pragma once
#include "login_reward_rules.h"
#include "room.h"

struct CalendarDay {
  Q_GADGET
  FIELD(int, number)
  FIELD(RewardTile, prize)
  FIELD(QString, wait)  // how long; none: nothing to wait for, or it's the next one, which counts down
  FIELD(bool, isClaimed)
  FIELD(bool, isReady)
  FIELD(bool, countsDown)
  bool operator==(const CalendarDay&) const = default;
};

class LoginRewardMenu : public Room {
  Q_OBJECT
  SHOWN(bool, isForNewcomers)
  SHOWN(QVariantList, kinds)
  SHOWN(int, day)  // that the player is at
  SHOWN(int, claimed)
  SHOWN(int, untilNext)  // s; 0: today's is ready
  SHOWN(bool, isFinished)
  ROWS(CalendarDay, days, number)

 public:
  Q_INVOKABLE void ShowKind(int wanted);
  Q_INVOKABLE void Claim(int number);

  static int ReadyCount();  // for the badge at home

  void Update() override;

 protected:
  void Opened() override;
  void Read() override;
  double ReadingTime() const override { return 2.5; }
  void Undone(const QString& operation, const RequestResult& result) override;

 private:
  Task<> ClaimDay(int index);

  bool hasOneToday = false;
};

// What the run has brought: kills with the combo that they make, and gold with what just came in.
#pragma once
#include "hud_screen.h"

class RunCounters : public HudScreen {
  Q_OBJECT
  SHOWN(bool, hasKills, true)  // against others there are no monsters, and mostly no gold
  SHOWN(bool, hasGold, true)
  SHOWN(int, monstersKilled)
  SHOWN(int, killGains)  // each punches the skull
  SHOWN(int, combo)      // 0 while there is none to show
  SHOWN(int, goldGain)
  SHOWN(int, goldDelta)  // gains that follow each other closely add up
  SHOWN(int, goldGains)  // each shows it anew

 public:
  static constexpr double comboWindow = 2.5;  // s of real time from kill to kill
  static constexpr int comboMin = 3;
  static constexpr double goldDeltaTime = .9;  // s of real time

  void Update() override;

 private:
  void Listen(bool on) override { Hear<&RunCounters::OnKills, &RunCounters::OnGold>(*this, on); }
  void OnKills(const MonstersKilledChangedEvent& event);
  void OnGold(const GoldChangedEvent& event);

  // The first totals may be those of a run that one joins late: they are no gain.
  bool knowsKills = false, knowsGold = false;
  int chain = 0;
  Moment lastKill, lastGold;
};

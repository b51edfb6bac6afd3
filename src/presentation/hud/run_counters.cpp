#include "run_counters.h"

#include "run_kind.h"

void RunCounters::OnKills(const MonstersKilledChangedEvent& event) {
  const int gained = event.TotalKilled - std::exchange(monstersKilled, event.TotalKilled);
  if (!std::exchange(hasKillTotal, true) || gained <= 0) return;
  chain = gained + (lastKill.Elapsed() <= comboWindow ? chain : 0);
  combo = chain >= comboMin ? chain : 0;
  lastKill.Restart();
  ++killGainCount;
}

void RunCounters::OnGold(const GoldChangedEvent& event) {
  const int gained = event.TotalGold - std::exchange(goldGain, event.TotalGold);
  if (!std::exchange(hasGoldTotal, true) || gained <= 0) return;
  goldDelta = gained + (lastGold.Elapsed() < goldDeltaTime ? goldDelta : 0);
  lastGold.Restart();
  ++goldGainCount;
}

void RunCounters::Update() {
  hasKills = runKind->HasMonsters();
  hasGold = HasLevels();
  if (lastKill.Elapsed() > comboWindow) combo = 0;
}

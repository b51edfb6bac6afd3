// What the boards of a match against others read besides `matchRules`. The modes come later in the map and fill it
// in; the boards ask only while `matchRules->IsReady()`.
#pragma once
#include "match_rules.h"
#include "reward_lines.h"

struct MatchStandings {
  virtual ~MatchStandings() = default;
  virtual int TimeLeft() const { return 0; }  // s
  virtual int TeamCount() const { return 0; }
  virtual int KillLimit() const { return 0; }
  virtual int StartCountdownLeft() const { return 0; }  // s
  virtual int ReadyBannerLeft() const { return 0; }     // s
  virtual Winnings WinningsOf(const QString& /*key of a mode*/) const { return {}; }
};
inline const PerGame<Provided<MatchStandings>> matchStandings;

// The mode with lanes and towers, which has a clock of its own.
struct LaneMatch {
  virtual ~LaneMatch() = default;
  virtual bool IsMatchActive() const { return false; }
  virtual float MatchTimer() const { return 0; }                     // s
  virtual std::optional<int> SyncedTimerSecs() const { return {}; }  // the master's, where several play
  virtual float PreMatchCountdownRemaining() const { return 0; }     // s
  virtual int GetTowersDestroyedBy(int /*team*/) const { return 0; }
};
inline const PerGame<Provided<LaneMatch>> laneMatch;

inline bool IsBattleRoyale() {
  return matchRules->IsReady() && matchRules->GetMode() == PvpModeType::BattleRoyale;
}
inline bool AreTeamsAssigned() { return matchRules->IsReady() && matchRules->TeamsAssigned(); }

// What the boards of a match against others read besides `matchRules`. They ask only while
// `matchRules->IsReady()`.
#pragma once
#include "match_rules.h"

struct MatchStandings {
  virtual ~MatchStandings() = default;
  virtual int TimeLeft() const { return 0; }            // s
  virtual int StartCountdownLeft() const { return 0; }  // s
  virtual int ReadyBannerLeft() const { return 0; }     // s
  virtual bool IsForfeit() const { return false; }      // it has ended because the others have left
};
inline const PerGame<Provided<MatchStandings>> matchStandings;

// The design of the match that is played. Never missing: a run that is none has the numbers of an empty one.
const PvpModeData& PlayedMode();

inline bool IsBattleRoyale() {
  return matchRules->IsReady() && matchRules->GetMode() == PvpModeType::BattleRoyale;
}
inline bool AreTeamsAssigned() { return matchRules->IsReady() && matchRules->TeamsAssigned(); }

#include "match_mode.h"

#include <cmath>

#include "pvp_sync.h"

std::optional<int> MatchMode::SecondsDown(const CharacterEntity&) const {
  return std::max(1, int(std::lround(data->reviveDelay)));
}

int MatchMode::Winner() const {
  int best = 0;
  bool isDraw = false;
  for (int team = 1; team < data->GetTeamCount(); ++team) {
    const int score = Hub().GetTeamScore(team), most = Hub().GetTeamScore(best);
    if (score > most)
      best = team, isDraw = false;
    else
      isDraw |= score == most;
  }
  return isDraw ? -1 : best;
}

PvpSync& MatchMode::Hub() { return **PvpSync::Instance; }

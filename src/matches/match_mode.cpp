#include "match_mode.h"

#include <cmath>

#include "pvp_sync.h"

std::optional<int> MatchMode::SecondsDown(const CharacterEntity&) const {
  return std::max(1, int(std::lround(data->reviveDelay)));
}

int MatchMode::ScoreOf(int team) const {
  const std::vector<int>& scores = Hub().teamScores;
  return std::size_t(team) < scores.size() ? scores[std::size_t(team)] : 0;
}

int MatchMode::Winner() const {
  int best = 0;
  bool isDraw = false;
  for (int team = 1; team < data->GetTeamCount(); ++team) {
    const int score = ScoreOf(team), most = ScoreOf(best);
    if (score > most)
      best = team, isDraw = false;
    else
      isDraw |= score == most;
  }
  return isDraw ? -1 : best;
}

PvpSync& MatchMode::Hub() { return **PvpSync::Instance; }

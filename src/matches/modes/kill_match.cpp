#include "kill_match.h"

#include "pvp_sync.h"

void KillMatch::OnKill(CharacterEntity& killer, CharacterEntity&) {
  Hub().AddTeamScore(killer.TeamId(), data->modeType == PvpModeType::Arena ? 1 : data->pointsPerKill);
}

std::optional<int> KillMatch::WonBy() const {
  if (data->modeType == PvpModeType::Arena)
    for (int team = 0; team < data->GetTeamCount(); ++team)
      if (ScoreOf(team) >= data->killLimit) return team;
  return {};
}

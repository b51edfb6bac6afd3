#include "kill_match.h"

#include "pvp_sync.h"

void KillMatch::OnKill(CharacterEntity& killer, CharacterEntity&) {
  const int team = killer.TeamId();
  if (data->modeType != PvpModeType::Arena) return Hub().AddTeamScore(team, data->pointsPerKill);
  Hub().AddTeamScore(team, 1);
  if (Hub().GetTeamScore(team) >= data->killLimit) Hub().End(team);
}

#include "kill_match.h"

#include "language_manager.h"
#include "match_hud.h"
#include "pvp_sync.h"

void KillMatch::OnKill(CharacterEntity& killer, CharacterEntity&) {
  Hub().AddTeamScore(Hub().SideOf(killer), data->modeType == PvpModeType::Arena ? 1 : data->pointsPerKill);
}

std::optional<int> KillMatch::WonBy() const {
  if (data->modeType == PvpModeType::Arena)
    for (int team = 0; team < data->GetTeamCount(); ++team)
      if (ScoreOf(team) >= data->killLimit) return team;
  return {};
}

void KillMatch::Update() {
  const Ref<MatchHud>& hud = *MatchHud::Singleton;
  if (!hud) return;
  hud->goalText = data->modeType == PvpModeType::Arena ? Tr("First to {0} kills", {data->killLimit})
                                                       : Tr("Score more kills than they do");
  hud->marks.clear();
  hud->PointAtFoes();
}

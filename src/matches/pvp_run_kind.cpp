#include "pvp_run_kind.h"

#include "pvp_end_view.h"
#include "pvp_score_tally.h"
#include "pvp_sync.h"
#include "run_screen.h"

namespace {

const Ref<PvpSync>& CurrentMatch() { return *PvpSync::Instance; }
const MatchMode& CurrentMode() { return **MatchMode::Singleton; }

}  // namespace

bool PvpRunKind::HasTeams() const { return CurrentMatch() && CurrentMatch()->IsReady(); }
bool PvpRunKind::HasTeammates() const { return HasTeams() && CurrentMatch()->data->GetPlayersPerTeam() > 1; }
bool PvpRunKind::IsWaitingForStart() const {
  return CurrentMatch() && !(CurrentMatch()->IsReady() && CurrentMatch()->HasBegun());
}

float PvpRunKind::DamageFactor(const Ref<GameObject>& attacker, const CharacterEntity& victim) const {
  return HasTeams() ? CurrentMatch()->DamageFactor(attacker, victim) : 1;
}

std::vector<Ref<GameObject>> PvpRunKind::Minions() const {
  return CurrentMatch() ? CurrentMode().Minions() : std::vector<Ref<GameObject>>();
}
std::vector<Ref<GameObject>> PvpRunKind::Towers() const {
  return CurrentMatch() ? CurrentMode().Towers() : std::vector<Ref<GameObject>>();
}

int PvpRunKind::MaxGold() const { return CurrentMatch() ? CurrentMode().MaxGold() : 0; }
int PvpRunKind::MaxHeroLevel() const { return CurrentMatch() ? CurrentMode().MaxHeroLevel() : 1; }
int PvpRunKind::GetTeamScore(int team) const {
  return CurrentMatch() ? CurrentMatch()->GetTeamScore(team) : TeamFight::GetTeamScore(team);
}
void PvpRunKind::SetTeamScore(int team, int value) {
  CurrentMatch() ? CurrentMatch()->SetTeamScore(team, value) : TeamFight::SetTeamScore(team, value);
}

std::optional<QString> PvpRunKind::Name() const {
  return HasTeams() ? CurrentMatch()->data->GetBattleName() : QString();
}
int PvpRunKind::SecondsLasted() const { return CurrentMatch() ? *CurrentMatch()->secondsPlayed : 0; }
int PvpRunKind::Kills() const { return PvpScoreTally::Of(runScreen->GetCharacterEntity()).kills; }
void PvpRunKind::ShowAborted() { ShowPvpEndScreen(-1); }
bool PvpRunKind::IsVictoryRewarded() const { return !CurrentMatch() || CurrentMatch()->IsVictoryRewarded(); }

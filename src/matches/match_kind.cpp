#include "match_kind.h"

#include "pvp_end_view.h"
#include "pvp_sync.h"

namespace {

const Ref<PvpSync>& Hub() { return *PvpSync::Instance; }
const MatchMode& Mode() { return **MatchMode::Singleton; }

}  // namespace

bool MatchKind::HasTeams() const { return Hub() && Hub()->IsReady(); }
bool MatchKind::HasTeammates() const { return HasTeams() && Hub()->data->GetPlayersPerTeam() > 1; }
bool MatchKind::IsWaiting() const { return Hub() && !(Hub()->IsReady() && Hub()->HasBegun()); }

float MatchKind::DamageFactor(const Ref<GameObject>& attacker, const CharacterEntity& victim) const {
  return HasTeams() ? Hub()->DamageFactor(attacker, victim) : 1;
}

std::vector<Ref<GameObject>> MatchKind::Minions() const {
  return Hub() ? Mode().Minions() : std::vector<Ref<GameObject>>();
}
std::vector<Ref<GameObject>> MatchKind::Towers() const {
  return Hub() ? Mode().Towers() : std::vector<Ref<GameObject>>();
}

int MatchKind::GetTeamScore(int team) const {
  return Hub() ? Hub()->GetTeamScore(team) : TeamFight::GetTeamScore(team);
}
void MatchKind::SetTeamScore(int team, int value) {
  Hub() ? Hub()->SetTeamScore(team, value) : TeamFight::SetTeamScore(team, value);
}

std::optional<QString> MatchKind::Name() const { return HasTeams() ? Hub()->data->GetBattleName() : QString(); }
void MatchKind::ShowAborted() { ShowPvpEndScreen(-1); }
bool MatchKind::IsVictoryPaid() const { return !Hub() || Hub()->end->isPaid; }

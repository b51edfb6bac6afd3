#include "battle_royale.h"

#include "pvp_sync.h"

void BattleRoyale::OnKill(CharacterEntity& killer, CharacterEntity&) { Hub().AddTeamScore(killer.TeamId(), 1); }

// Who falls last has won, even if nobody is up any more.
std::optional<int> BattleRoyale::WonBy() const {
  std::vector<Fighter> left = Hub().fighters;
  std::erase_if(left, [](const Fighter& one) { return one.place > 1 || !networkObjects->Find(one.hero); });
  if (left.size() > 1) return {};
  return left.empty() ? -1 : left.front().team;
}

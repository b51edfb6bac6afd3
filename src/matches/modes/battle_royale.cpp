#include "battle_royale.h"

#include "pvp_sync.h"

void BattleRoyale::OnKill(CharacterEntity& killer, CharacterEntity&) { Hub().AddTeamScore(killer.TeamId(), 1); }

void BattleRoyale::OnFallen(CharacterEntity&) {
  std::vector<Ref<CharacterEntity>> living = Hub().Heroes();
  std::erase_if(living, [](const Ref<CharacterEntity>& hero) { return hero->IsDead(); });
  if (living.size() < 2) Hub().End(living.empty() ? -1 : living.front()->TeamId());
}

#include "star_hunt_gameplay_manager.h"

#include "hero_signs.h"
#include "pvp_sync.h"

int StarHuntGameplayManager::GetBounty(const CharacterEntity& hero) const {
  const int streak = Hub().FighterOf(hero).value_or(Fighter()).streak;
  return std::min(data->stars.startingBounty + streak,
                  std::max(data->stars.maxBounty, data->stars.startingBounty));
}

void StarHuntGameplayManager::OnKill(CharacterEntity& killer, CharacterEntity& victim) {
  Hub().AddTeamScore(killer.TeamId(), GetBounty(victim));
}

void StarHuntGameplayManager::Update() {
  if (!*PvpSync::Instance) return;
  for (const Ref<CharacterEntity>& hero : Hub().Heroes()) HeroSigns::On(hero->object()).stars = GetBounty(*hero);
}

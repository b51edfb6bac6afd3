#include "star_hunt_gameplay_manager.h"

#include "hero_signs.h"
#include "language_manager.h"
#include "pvp_sync.h"

int StarHuntGameplayManager::GetBounty(const CharacterEntity& hero) const {
  const int streak = Hub().FighterOf(hero).value_or(Fighter()).streak;
  return std::min(data->stars.startingBounty + streak,
                  std::max(data->stars.maxBounty, data->stars.startingBounty));
}

void StarHuntGameplayManager::OnKill(CharacterEntity& killer, CharacterEntity& victim) {
  Hub().AddTeamScore(Hub().SideOf(killer), GetBounty(victim));
}

QString StarHuntGameplayManager::BuildRulesSummary() const {
  return Tr(
      "Take down enemies to claim their bounty stars; every kill raises yours (up to {0}). The team with "
      "more stars after {1} wins.",
      {data->stars.maxBounty, PvpModeData::FormatTime(data->GetMatchTimeSeconds())});
}

QString StarHuntGameplayManager::Summary(const MatchResult& result) const {
  return Tr("Stars: {0} x {1}", {result.mine, result.theirs});
}

void StarHuntGameplayManager::Update() {
  if (!*PvpSync::Instance) return;
  for (const Ref<CharacterEntity>& hero : Hub().Heroes()) HeroSigns::On(hero->object()).stars = GetBounty(*hero);
}

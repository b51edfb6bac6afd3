#include "modes.h"

#include "battle_royale.h"
#include "crystal_run_gameplay_manager.h"
#include "goal_rush_gameplay_manager.h"
#include "moba_gameplay_manager.h"
#include "star_hunt_gameplay_manager.h"
#include "team_deathmatch.h"
#include "vault_raid_gameplay_manager.h"

namespace {

struct ModeFactory {
  Ref<MatchMode> (*add)(GameObject&);
  std::unique_ptr<MatchMode> (*make)();
};

template <class Mode>
constexpr ModeFactory factory{[](GameObject& object) { return Ref<MatchMode>(object.Add<Mode>()); },
                              [] { return std::unique_ptr<MatchMode>(new Mode); }};

const ModeFactory& FactoryFor(PvpModeType type) {
  switch (type) {
    case PvpModeType::TeamDeathmatch:
      return factory<TeamDeathmatch>;
    case PvpModeType::Arena:
      return factory<KillLimitMatch>;
    case PvpModeType::BattleRoyale:
      return factory<BattleRoyale>;
    case PvpModeType::Moba:
      return factory<MobaGameplayManager>;
    case PvpModeType::GoalRush:
      return factory<GoalRushGameplayManager>;
    case PvpModeType::CrystalRun:
      return factory<CrystalRunGameplayManager>;
    case PvpModeType::StarHunt:
      return factory<StarHuntGameplayManager>;
    case PvpModeType::VaultRaid:
      return factory<VaultRaidGameplayManager>;
  }
  return factory<TeamDeathmatch>;
}

}  // namespace

Ref<MatchMode> AddMatchMode(GameObject& object, PvpModeType type) { return FactoryFor(type).add(object); }

std::unique_ptr<const MatchMode> CreateModeForDisplay(const Asset<PvpModeData>& mode) {
  std::unique_ptr<MatchMode> made = FactoryFor(mode->modeType).make();
  made->data = mode;
  return made;
}

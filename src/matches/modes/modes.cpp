#include "modes.h"

#include "battle_royale.h"
#include "crystal_run_gameplay_manager.h"
#include "goal_rush_gameplay_manager.h"
#include "kill_match.h"
#include "moba_gameplay_manager.h"
#include "star_hunt_gameplay_manager.h"
#include "vault_raid_gameplay_manager.h"

namespace {

struct Kind {
  Ref<MatchMode> (*add)(GameObject&);
  std::unique_ptr<MatchMode> (*make)();
};

template <class Mode>
constexpr Kind kind{[](GameObject& object) { return Ref<MatchMode>(object.Add<Mode>()); },
                    [] { return std::unique_ptr<MatchMode>(new Mode); }};

const Kind& KindOf(PvpModeType type) {
  switch (type) {
    case PvpModeType::TeamDeathmatch:
      return kind<KillMatch>;
    case PvpModeType::Arena:
      return kind<KillRace>;
    case PvpModeType::BattleRoyale:
      return kind<BattleRoyale>;
    case PvpModeType::Moba:
      return kind<MobaGameplayManager>;
    case PvpModeType::GoalRush:
      return kind<GoalRushGameplayManager>;
    case PvpModeType::CrystalRun:
      return kind<CrystalRunGameplayManager>;
    case PvpModeType::StarHunt:
      return kind<StarHuntGameplayManager>;
    case PvpModeType::VaultRaid:
      return kind<VaultRaidGameplayManager>;
  }
  return kind<KillMatch>;
}

}  // namespace

Ref<MatchMode> AddMode(GameObject& object, PvpModeType type) { return KindOf(type).add(object); }

std::unique_ptr<const MatchMode> Described(const Asset<PvpModeData>& mode) {
  std::unique_ptr<MatchMode> made = KindOf(mode->modeType).make();
  made->data = mode;
  return made;
}

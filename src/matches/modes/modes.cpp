#include "modes.h"

#include "battle_royale.h"
#include "crystal_run_gameplay_manager.h"
#include "goal_rush_gameplay_manager.h"
#include "kill_match.h"
#include "moba_gameplay_manager.h"
#include "star_hunt_gameplay_manager.h"
#include "vault_raid_gameplay_manager.h"

Ref<MatchMode> AddMode(GameObject& object, PvpModeType type) {
  switch (type) {
    case PvpModeType::BattleRoyale:
      return object.Add<BattleRoyale>();
    case PvpModeType::GoalRush:
      return object.Add<GoalRushGameplayManager>();
    case PvpModeType::CrystalRun:
      return object.Add<CrystalRunGameplayManager>();
    case PvpModeType::Moba:
      return object.Add<MobaGameplayManager>();
    case PvpModeType::StarHunt:
      return object.Add<StarHuntGameplayManager>();
    case PvpModeType::VaultRaid:
      return object.Add<VaultRaidGameplayManager>();
    default:
      return object.Add<KillMatch>();
  }
}

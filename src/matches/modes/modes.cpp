#include "modes.h"

#include "battle_royale.h"
#include "kill_match.h"

Ref<MatchMode> AddMode(GameObject& object, PvpModeType type) {
  switch (type) {
    case PvpModeType::BattleRoyale:
      return object.Add<BattleRoyale>();
    default:
      return object.Add<KillMatch>();
  }
}

#include "match_services.h"

#include "game_instance.h"
#include "gameplay_manager.h"

const PvpModeData& PlayedMode() {
  static const PvpModeData none;
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  const Asset<PvpModeData> mode =
      run && run->isPvp ? GameInstance::Singleton->GetPvpModeByKey(run->pvpModeKey) : Asset<PvpModeData>();
  return mode ? *mode : none;
}

#include "doors.h"

#include "battle_pass_manager.h"
#include "ui_battle_pass.h"
#include "ui_quest_menu.h"

namespace {

template <class T> Ref<Room> OpenRoom() { return Open<T>(); }

int ClaimableTiers() { return int(BattlePassManager::GetClaimableRewards().size()); }

}  // namespace

const QList<Door>& Doors() {
  static const QList<Door> all = {
      {"Pass", OpenRoom<UIBattlePass>, ClaimableTiers},
      {"Quests", OpenRoom<UIQuestMenu>, UIQuestMenu::ReadyCount},
  };
  return all;
}

#include "defence_record.h"

#include "build_controller.h"
#include "campaign_maps.h"
#include "day_night_cycle.h"
#include "game_mail.h"
#include "incubator_core.h"
#include "monster_entity.h"
#include "reward_account.h"
#include "run_resources.h"
#include "won_chests.h"

void DefenceRecord::Awake() {
  *Active = *this;
  *defenceAccount = *this;
  MonsterEntity::KorvathDied->Add<&DefenceRecord::OnMonsterDied>(*this);
}

void DefenceRecord::OnMonsterDied(const Ref<MonsterEntity>& monster) {
  if (!monster->IsBoss() && !monster->IsFinalBoss()) return;
  if (std::exchange(cycle, *DayNightCycle::Active) != cycle) bosses = 0;
  ++bosses;
}

int DefenceRecord::BossesDefeated() const { return cycle && cycle == *DayNightCycle::Active ? bosses : 0; }

int DefenceRecord::Stars() {
  constexpr float hair = .01f;
  const Ref<IncubatorCore>& core = *IncubatorCore::Active;
  return ChestRolls::StarsFromCore(core->EverDamaged, core->Health.Current() < core->Health.Max() - hair);
}

int DefenceRecord::NightsSurvived() const {
  const Ref<DayNightCycle>& now = *DayNightCycle::Active;
  return now && now->State ? now->State->NightsSurvived() : 0;
}

int DefenceRecord::StructuresBuilt() const {
  const Ref<BuildController>& building = *BuildController::Active;
  return building ? building->BuiltCount() : 0;
}

int DefenceRecord::YolkCollected() const {
  const Ref<RunResources>& purse = *RunResources::Active;
  return purse ? purse->Wallet.YemaGained() : 0;
}

void DefenceRecord::SendMailsOfWin(int mapId) { CampaignMail::OnWin(mapId); }

void DefenceRecord::SendMailsDue() { ::SendMailsDue(); }

void DefenceRecord::GrantChests(int mapId) {
  if (CampaignMaps::IndexOf(mapId) == CampaignMaps::none) return;
  const int won = std::exchange(stars, 0);
  if (won == 0) return;  // they have been granted
  *wonChests = ProgressionAccount::GrantMapChests(won);
  WriteLog(Log::Level::Info, LogName(),
           "[Cofres] Victoria con " + std::to_string(won) + " estrella(s): " + std::to_string(wonChests->size()) +
               " cofre(s).");
}

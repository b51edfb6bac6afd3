#include "match_pause.h"

#include "gameplay_manager.h"
#include "popup_text.h"
#include "pvp_score_tally.h"
#include "pvp_sync.h"
#include "run_screen.h"

void MatchPause::Refresh() {
  PauseMenuView::Refresh();
  const Ref<PvpSync>& hub = *PvpSync::Instance;
  const Ref<CharacterEntity> hero = runScreen->GetCharacterEntity();
  const PvpScoreTally::Entry own = PvpScoreTally::Of(hero);
  rules = (*MatchMode::Singleton)->GetRulesSummary();
  elapsed = PopupText::Clock(hub ? hub->secondsPlayed : 0);
  kills = own.kills;
  deaths = own.deaths;
  isOut = hub && hub->IsOut(hero);
  hasLevels = !(*GameplayManager::Singleton)->xpToNextLevel.isEmpty();
}

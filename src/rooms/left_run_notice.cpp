#include "left_run_notice.h"

#include "game_instance.h"
#include "greetings.h"
#include "language_manager.h"
#include "popup_text.h"
#include "run_journal.h"

void LeftRunNotice::Tell(const LeftRun& run) {
  const Asset<MapInfoData> map = GameInstance::Singleton->GetMapInfoDataById(run.session.mapId);
  const QString name = map ? PopupText::Translate(map->mapNameTranslated, map->mapName) : QString();
  course = Fill("{0}: {1}", {name, run.howFar.isEmpty() ? PopupText::Clock(run.seconds) : run.howFar});
  kept = run.kept;
  chests = run.coreChests > 0 ? Tr("Core chests earned: {0}", {run.coreChests}) : QString();
  isOpen = true;
}

void LeftRunGreeting::Update() {
  if (!*leftRun) return;
  (*Greetings::Singleton)->Add([run = *std::exchange(*leftRun, {})]() -> Ref<Screen> {
    const Ref<LeftRunNotice> notice = Open<LeftRunNotice>();
    notice->Tell(run);
    return notice;
  });
}

#include "map_rules_view.h"

#include "audio_manager.h"
#include "incubator_core.h"
#include "overlay_keys.h"

void MapRulesView::Awake() {
  *Active = *this;
  *mapRulesCard = *this;
}

void MapRulesView::Show(const QString& newTitle, const QString& newHeading, const QStringList& lines,
                        const QString& button, DialogueManager::Callback closed) {
  title = newTitle;
  heading = newHeading;
  beginText = button;
  QStringList nonEmptyRules;
  for (const QString& line : lines)
    if (!line.trimmed().isEmpty()) nonEmptyRules << line;
  rules = nonEmptyRules;
  if (const Ref<IncubatorCore>& core = *IncubatorCore::Active) figure = core->figure;
  onClosed = std::move(closed);
  pause = game().PauseGameplay();
  isOpen = true;
  takesPresses = false;
  guard.Start(real().now);
  AudioManager::Singleton->PlayAudio("popup", "master");
}

void MapRulesView::Update() {
  if (!isOpen) return;
  takesPresses = guard.UpdateAndCheckIfOver(real().now, WasAnyPointerJustPressed() || WasEnterJustPressed());
  if (takesPresses && WasConfirmKeyJustPressed()) CloseCard();
}

void MapRulesView::CloseCard() {
  RunSafely([&] {
    if (!std::exchange(isOpen, false)) return;
    pause = {};
    if (const auto closed = std::exchange(onClosed, {})) closed();
  });
}

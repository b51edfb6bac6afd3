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
  QStringList told;
  for (const QString& line : lines)
    if (!line.trimmed().isEmpty()) told << line;
  rules = told;
  if (const Ref<IncubatorCore>& core = *IncubatorCore::Active) figure = core->figure;
  onClosed = std::move(closed);
  pause = game().Hold();
  isOpen = true;
  takesPresses = false;
  guard.Begin(real().now);
  AudioManager::Singleton->PlayAudio("popup", "master");
}

void MapRulesView::Update() {
  if (!isOpen) return;
  takesPresses = guard.IsOver(real().now, IsAnyPointerPressed() || IsEnterPressed());
  if (takesPresses && IsGoldButtonKeyPressed()) Begin();
}

void MapRulesView::Begin() {
  Do([&] {
    if (!std::exchange(isOpen, false)) return;
    pause = {};
    if (const auto closed = std::exchange(onClosed, {})) closed();
  });
}

#include "global_announcement_panel.h"

#include "backend_manager.h"
#include "game_flow.h"
#include "hub_popups.h"
#include "language_manager.h"

QString GlobalAnnouncementPanel::DefaultTitle() { return Tr("Announcement"); }

void GlobalAnnouncementPanel::Awake() {
  IBackendService& service = **BackendManager::Service;
  service.GlobalMessage_OnShow.Add<&GlobalAnnouncementPanel::OnLiveAnnouncement>(*this);
  service.GlobalMessage_OnClear.Add<&GlobalAnnouncementPanel::HideNow>(*this);
  if (service.Option() != BackendOption::Offline) Refresh().Detach();
}

void GlobalAnnouncementPanel::Update() {
  if (pendingMessage && !gameFlow->IsLoading()) OpenPopup(*std::exchange(pendingMessage, {}));
}

// "Announcement" is the default title on the administrators' screen and in the online backend. It counts as no
// title, so that players read it in their own language.
GlobalAnnouncementPanel::Message GlobalAnnouncementPanel::MessageFrom(const GlobalMessageData& data) const {
  const bool isUntitled = data.title.trimmed().isEmpty() || data.title == "Announcement";
  return {isUntitled ? DefaultTitle() : data.title, data.text.trimmed().isEmpty() ? "" : data.text,
          double(data.durationSeconds), real().now + data.remainingSeconds};
}

Task<> GlobalAnnouncementPanel::Refresh() {
  const int before = pushCount;
  const GlobalMessageData data = co_await BackendManager::Service->GlobalMessage_FetchCurrentAsync();
  if (!data.active || data.remainingSeconds < 1 || pushCount != before) co_return;
  (*HubPopups::Singleton)->Queue([me = Ref(*this), message = MessageFrom(data), before] {
    const bool isDue = me && me->pushCount == before && me->real().now < message.end;
    return isDue ? me->OpenPopup(message) : Ref<Screen>();
  });
}

// Asks the server for the title and the remaining time, which `GlobalMessage_OnShow` lacks.
Task<> GlobalAnnouncementPanel::LoadPushedAnnouncement(QString text, int durationSeconds) {
  const int requestNumber = ++pushCount;
  const GlobalMessageData data = co_await BackendManager::Service->GlobalMessage_FetchCurrentAsync();
  if (requestNumber != pushCount) co_return;
  if (data.active && data.remainingSeconds >= 1) {
    pendingMessage = MessageFrom(data);
  } else if (!text.trimmed().isEmpty()) {
    pendingMessage = {DefaultTitle(), text, 0, real().now + std::max(durationSeconds, 1)};
  }
}

Ref<Screen> GlobalAnnouncementPanel::OpenPopup(const Message& message) {
  const double timeLeft = message.end - real().now;
  ShowAnnouncement(message.title, message.text,
                   std::max(1., message.duration > 0 ? std::min(message.duration, timeLeft) : timeLeft));
  return view;
}

void GlobalAnnouncementPanel::ShowAnnouncement(const QString& title, const QString& body, double durationSeconds) {
  if (view) view->Close();
  view = OpenScreen<GlobalMessagePopupView>();
  view->title = title.isEmpty() ? DefaultTitle() : title;
  view->text = body;
  view->OnShown(durationSeconds);
}

void GlobalAnnouncementPanel::HideNow() {
  ++pushCount;
  pendingMessage.reset();
  if (view) view->Close();
}

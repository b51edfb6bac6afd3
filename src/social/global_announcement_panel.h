// Listens at home for what the staff tells everybody. What is pushed comes at once, over whatever is open; what
// the server still tells when the player comes home waits its turn.
#pragma once
#include "global_message_popup_view.h"
#include "presence_records.h"

class GlobalAnnouncementPanel : public Component {
 public:
  static QString DefaultTitle();

  void ShowAnnouncement(const QString& title, const QString& body, double durationSeconds);
  void HideNow();

  void Awake() override;
  void Update() override;

 private:
  struct Message {
    QString title, text;
    double duration = 0, end = 0;  // s: 0, it is seen to its end; of real time
  };

  Task<> Refresh();
  Task<> ShowLive(QString text, int durationSeconds);
  void OnLiveAnnouncement(QString text, int durationSeconds) { ShowLive(text, durationSeconds).Detach(); }
  Message MessageFrom(const GlobalMessageData& told) const;
  Ref<Screen> Show(const Message& message);

  Ref<GlobalMessagePopupView> view;
  std::optional<Message> pushed;  // until the loading screen is gone
  int latest = 0;                 // counts what the server pushes: an earlier answer is out of date then
};

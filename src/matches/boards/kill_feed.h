// Who has just knocked out whom. A row comes, stays for a moment and fades; newer ones push the oldest out.
#pragma once
#include "record.h"
#include "screen.h"

struct KillFeedEntryUI {
  Q_GADGET
  FIELD(int, number)
  FIELD(QString, killerIcon)  // a figure
  FIELD(QString, killerNick)
  FIELD(QString, victimIcon)
  FIELD(QString, victimNick)
  FIELD(bool, isOurs)  // the killer is on the player's side, or himself
  FIELD(bool, isLoss)  // the victim is
  FIELD(bool, isFading)
  bool operator==(const KillFeedEntryUI&) const = default;
};

class KillFeed : public Screen {
  Q_OBJECT
  ROWS(KillFeedEntryUI, entries, number)
  ROWS(QString, faces)  // of all who play; they are painted before anybody falls

 public:
  int killFeedMaxEntries = 6;
  float lifetimeSec = 3;

  void PushKillFeed(const QString& killerIcon, const QString& killerNick, const QString& victimIcon,
                    const QString& victimNick, float lifeSeconds = 4, bool isOurs = true, bool isLoss = false);

  void Update() override;

 private:
  Task<> Fade(int number);
  Task<> RemoveAfter(int number, float seconds);
  void Remove(int number);

  int latest = 0;
};

// Where players come together: a room for a run, a party for a match, the search for others. What it shows of a
// session is the lobby manager's; who closes it stays in his session.
#pragma once
#include "lobby_manager.h"
#include "maps.h"
#include "room.h"
#include "ui_lobby_friends_panel.h"

// A kind of match against others.
struct PvpModeEntry {
  Q_GADGET
  FIELD(QString, key)
  FIELD(QString, name)
  FIELD(QString, picture)
  FIELD(QString, format)  // 3v3
  FIELD(QString, size)    // the same in short, also for many
  FIELD(QString, players)
  FIELD(QString, about)  // all of that in a line
  FIELD(QString, rules)
  FIELD(QString, time)
  FIELD(bool, hasBots)
  FIELD(QString, color)
  bool operator==(const PvpModeEntry&) const = default;
};

// A place in a room. Without a name nobody has taken it.
struct LobbyPlayerEntry {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, icon)
  FIELD(QString, frame)
  FIELD(QString, portrait)
  FIELD(QString, detail)
  FIELD(QString, mastery)  // its picture
  FIELD(bool, isLeader)
  FIELD(bool, isSelf)
  bool operator==(const LobbyPlayerEntry&) const = default;
};

class UILobby : public Room {
  Q_OBJECT
  SHOWN(QString, page)        // together, maps, matches, room or search
  SHOWN(QString, connecting)  // what one waits for; it can be given up
  SHOWN(int, waited)          // s for it
  SHOWN(int, dots, 1)         // 1 to 3, behind what takes long
  SHOWN(int, mapId)           // the chosen one
  SHOWN(QString, modeKey)
  SHOWN(MapChoice, map)  // the chosen one, or the room's
  SHOWN(PvpModeEntry, mode)
  SHOWN(int, mostTogether, defaultMaxPlayers)  // in a run
  SHOWN(bool, isPvp)
  SHOWN(bool, isLeader)
  SHOWN(bool, canStart)
  SHOWN(double, startRest)  // the part of the moment after an arrival that is left, in which he can't
  SHOWN(QString, code)
  SHOWN(bool, isCopied)        // a moment ago
  SHOWN(bool, canCallFriends)  // into the session
  SHOWN(QString, hint)
  SHOWN(int, taken)
  SHOWN(int, places)
  SHOWN(int, seconds)  // of the search
  SHOWN(QString, region)
  ROWS(MapChoice, maps, id)
  ROWS(PvpModeEntry, modes, key)
  ROWS(LobbyPlayerEntry, players)

 public:
  void ShowTogether() { Show("together"); }
  void ShowVersus() { Show("matches"); }

  Q_INVOKABLE void JoinByCode(const QString& code);
  Q_INVOKABLE void JoinAny();
  Q_INVOKABLE void ChooseMap(int id);
  Q_INVOKABLE void ChooseMode(const QString& key);
  Q_INVOKABLE void ShowMaps();
  Q_INVOKABLE void OpenRoom();
  Q_INVOKABLE void OpenParty();
  Q_INVOKABLE void StartGame();  // or the search
  Q_INVOKABLE void CopyRoomCode();
  Q_INVOKABLE void CallFriends();
  Q_INVOKABLE void LeaveRoom();
  Q_INVOKABLE void GiveUp();  // what one waits for

  bool CloseInside() override;
  void Update() override;

 protected:
  void Opened() override;
  void Read() override;
  double ReadingTime() const override { return 1.5; }

 private:
  void Show(const QString& next);
  void ReadRoom(const LobbyManager& lobby);
  void ReadPlayers(const LobbyManager& lobby);
  QString Hint(const LobbyManager& lobby) const;
  void TellLoss();
  Task<> Await(QString what, Task<JoinEnd> way, QString whyNot, QString whereGone = {});
  void GiveUpInVain();

  Ref<UILobbyFriendsPanel> friendsPanel;
  QString wanted = "together";  // without a session
  double copiedAt = -10;        // s of real time
  double waitsSince = 0;        // the same
  QString failure;              // what he reads if he waits in vain
  bool isCutOff = false;
  int ways = 0;  // into sessions, that were begun
};

// The friends' room: four lists of players, and beside them a card of the one who is chosen. What the player does
// shows at once; the lists are those of `FriendsLocalState`.
#pragma once
#include "friend_entry.h"
#include "friends_local_state.h"
#include "room.h"

class UIFriendsList : public Room {
  Q_OBJECT
  SHOWN(bool, isOffline)  // there are no friends without a server
  SHOWN(int, tab)         // a `Tab`
  SHOWN(int, incoming)
  SHOWN(QString, counts)  // "3 online  ·  12 friends"
  SHOWN(bool, isKnown)    // before a list has come, nobody knows whether it is empty
  SHOWN(bool, isSearching)
  SHOWN(QString, searched)  // the last name
  SHOWN(bool, hasResults)   // of a search, in place of those who were asked
  SHOWN(QString, heading)   // over either of them
  ROWS(FriendEntry, people, userId)

  SHOWN(FriendEntry, chosen)  // userId 0: there is nobody
  SHOWN(bool, isFriend)
  SHOWN(QString, favourite)  // the name of his hero

  SHOWN(QString, question)  // "settings", "remove" or "block"
  SHOWN(QString, asked)     // about whom
  SHOWN(QString, sentence)

 public:
  enum class Tab { Friends, Add, Requests, Blocked };

  Q_INVOKABLE void ShowTab(int index);
  Q_INVOKABLE void Search(const QString& name);
  Q_INVOKABLE void ForgetSearch();
  Q_INVOKABLE void Select(int userId);
  Q_INVOKABLE void Act(const QString& deed, int userId);  // one of an entry's deeds
  Q_INVOKABLE void Confirm(const QString& question);      // "remove" or "block", for whom the question is about
  Q_INVOKABLE void AskFirst(const QString& next, int userId);  // 0: about the same one as before

  bool CloseInside() override;

  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

 protected:
  void Opened() override;
  void Read() override;
  double ReadingTime() const override { return 2.4; }

 private:
  using Person = FriendSummaryData;

  QList<Person> Listed() const;
  FriendEntryContext Context() const;
  bool HasListing() const;
  void ReadCard(const CoopInviteData& mine);
  std::optional<Person> FindShown(int userId) const;
  QString NameFor(int userId) const;

  Task<> SearchFor(QString name);
  Task<> Await(Task<RequestResult> deed, QString success);
  void SendRequest(int userId);
  void Accept(int userId);
  void Reject(int userId);
  void CancelRequest(int userId);
  void Unblock(int userId);
  void OpenSettings(int userId) { AskFirst("settings", userId); }
  void InviteToMyRoom(int userId);
  void JoinFriendRoom(int userId);

  void Ask();  // the server, for all lists
  void OnRolledBack(FriendsOp op, int userId, RequestResult result);
  void OnInviteAnswered(CoopInviteAnswerData answer);

  int selected = 0, pending = 0;       // user ids: on the card, and whom a question is about
  std::optional<QList<Person>> found;  // by the last search
  int searches = 0;
  QString mySession;
  double askedAt = 0;  // s of real time
  qint64 minute = 0;   // ages are told in minutes
};

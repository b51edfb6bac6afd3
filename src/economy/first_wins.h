// What first wins on maps and all those in matches have brought and nobody has collected yet: all of it is taken
// with one press.
#pragma once
#include "room.h"

class FirstWins : public Room {
  Q_OBJECT
  SHOWN(QString, sources)      // where it comes from
  SHOWN(QVariantList, prizes)  // as `RewardTile`s
  SHOWN(bool, hasFailed)       // not all could be taken: one may go on without it

 public:
  static inline const QString door = "FirstWins";

  Q_INVOKABLE void Take();
  void Explain(const QString& error);
  bool CloseInside() override;

 protected:
  void Read() override;
  double ReadingTime() const override { return 4; }

 private:
  Task<> ClaimAll();
};

// Leads there by itself: when the player comes home, when a server books a victory later than that, and when it
// has taken a claim back.
class FirstWinsGreeting : public Component {
 public:
  void Awake() override;

 private:
  void LookAgain();
  void Hear(QString operation, RequestResult result);
  Task<> AskAnew(QString error);
  static void Greet(const QString& error = {});

  qsizetype known = 0;  // of those that wait
};

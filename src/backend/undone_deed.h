// A deed that is undone because its answer was lost. The server may have done it all the same: then it's back once
// the account has been compared with the one there.
//   const UndoneDeed deed([&] { change.Undo(); });
#pragma once
#include <QMap>
#include <QString>
#include <functional>

class UndoneDeed {
 public:
  explicit UndoneDeed(const std::function<void()>& undo);  // runs it

  bool IsBack() const;  // also if nobody can tell, since the player has changed the same again

 private:
  struct Value {
    QString with, without;
  };
  QMap<QString, Value> changed;  // by key
};

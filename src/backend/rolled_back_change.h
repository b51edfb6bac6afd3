// Undoes a change. If the server's answer was lost, the server may have made the change all the same. Then it
// comes back when the account is reloaded, and `HasReappeared` returns true.
//   const RolledBackChange change([&] { grant.Undo(); });
#pragma once
#include <QMap>
#include <QString>
#include <functional>

class RolledBackChange {
 public:
  explicit RolledBackChange(const std::function<void()>& undo);  // runs `undo`

  bool HasReappeared() const;  // a guess if the player has changed the same values again

 private:
  struct Value {
    QString withChange, withoutChange;
  };
  QMap<QString, Value> changed;  // by key
};

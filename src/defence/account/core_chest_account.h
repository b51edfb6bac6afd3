// The chests that each defence brings. Fragments of a look for the core are in them.
#pragma once
#include <QString>
#include <optional>

namespace CoreChestAccount {

int Chests();
void Add(int count);
int FragmentsOf(const QString& skinId);  // ten make it whole

struct Opening {
  QString skinId;
  int gained = 0, total = 0;  // fragments
  bool completed = false;     // and so the look is owned

  bool operator==(const Opening&) const = default;
};
std::optional<Opening> Open();  // none: no chest, or no look that is missing; then nothing is spent

}  // namespace CoreChestAccount

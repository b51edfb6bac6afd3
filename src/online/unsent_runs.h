// Runs that the server hasn't been asked to book yet. The device keeps them: so who closes the game while nobody
// answers has them booked when he signs in again.
#pragma once
#include "defence_account.h"
#include "session_records.h"

struct UnsentRun {
  Q_GADGET
  FIELD(QString, id)
  FIELD(QString, account)  // whose run it was
  FIELD(EndGameSessionData, session)
  FIELD(DefenceCounts, defence)
  FIELD(int, stars)  // by which its chests go
  bool operator==(const UnsentRun&) const = default;
};

namespace UnsentRuns {

void Keep(const UnsentRun& run);
void Drop(const QString& id);
QList<UnsentRun> OfThisAccount();

}  // namespace UnsentRuns

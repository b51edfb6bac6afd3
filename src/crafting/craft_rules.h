// What a fusion takes and makes: an item climbs by a tier, others like it are used up. Nothing is changed here,
// and nobody looks into the purse.
#pragma once
#include "craft_context.h"
#include "craft_results.h"

struct CraftPlan {
  bool Valid = false;
  QString Reason;  // why not: a `CraftReason`
  QString BaseGuid;
  QStringList SacrificeGuids;
  QString FromTierId, ToTierId;
  int CarriedLevel = 0;  // the base keeps it
  QList<CraftRefund> Refunds;
  int ScrollCost = 0;

  static CraftPlan Fail(const QString& reason) { return {.Reason = reason}; }
};

namespace CraftRules {

// The cheapest that can be used up for it: first those of the same kind, then any of the tier. An empty text
// stands where one is missing.
QStringList ProposeSacrifices(const QString& baseGuid, const CraftContext& context);

CraftPlan BuildPlan(const QString& baseGuid, const QStringList& sacrificeGuids, const CraftContext& context);
CraftPlan AutoPlan(const QString& baseGuid, const CraftContext& context);  // with what is proposed

}  // namespace CraftRules

// What the forge says.
#pragma once
#include "craft_results.h"

namespace CraftTexts {

QString ReasonMessage(const QString& reason, const QString& shortCurrencyId = "");  // of a `CraftReason`
QString Undone(const QString& reason);              // it had already been seen to succeed
QString Refund(const QList<CraftRefund>& refunds);  // "+450 Gold  +2 Scrolls"; none: empty

}  // namespace CraftTexts

// Which looks of the core the player has, and which one it wears.
#pragma once
#include "core_skin_catalog.h"

namespace CoreSkins {

QStringList Owned();  // of those that there are
bool HasAll();        // then nothing is left to find in a core chest
void Grant(const QString& id);

QString Selected();
bool Select(const QString& id);  // false: not owned

}  // namespace CoreSkins

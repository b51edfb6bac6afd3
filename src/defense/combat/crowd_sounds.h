// Many towers shoot at once, and many are hit: of each sound only some are heard, each a little higher or lower
// than the last.
#pragma once
#include <QString>

#include "vector.h"

void HearOneOfMany(const QString& sound, Vector3 place);

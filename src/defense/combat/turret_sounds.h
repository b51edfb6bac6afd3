// Many towers shoot at once: of each sound only some are heard, each a little higher or lower than the last.
#pragma once
#include <QString>

#include "vector.h"

void HearTurret(const QString& sound, Vector3 place);

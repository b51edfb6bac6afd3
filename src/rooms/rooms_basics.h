#pragma once
// What many files include from here on: read once for all of them.
#include <QJsonObject>
#include <algorithm>

#include "backend_manager.h"
#include "gameplay_manager.h"
#include "language_manager.h"
#include "monetization_manager.h"
#include "player_save.h"
#include "room.h"

#pragma once
// What many files include from here on: read once for all of them.
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>
#include <cmath>

#include "backend_manager.h"
#include "language_manager.h"
#include "monetization_manager.h"
#include "player_save.h"

#pragma once
// Precompiled header of `core` and other modules: what many of their files include.
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>
#include <cmath>
#include <functional>

#include "game_instance.h"
#include "language_manager.h"
#include "player_save.h"

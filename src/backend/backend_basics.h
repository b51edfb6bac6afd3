#pragma once
// Precompiled header of `backend` and other modules: what many of their files include.
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <algorithm>
#include <cmath>

#include "backend_manager.h"
#include "language_manager.h"
#include "monetization_manager.h"
#include "player_save.h"

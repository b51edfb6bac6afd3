#pragma once
// Precompiled header of `menu_common` and other menu modules: what many of their files include.
#include <QJsonObject>
#include <algorithm>

#include "backend_manager.h"
#include "gameplay_manager.h"
#include "language_manager.h"
#include "menu_screen.h"
#include "monetization_manager.h"
#include "player_save.h"

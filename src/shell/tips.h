// What the loading screen tells. Each of them is true, and helps.
#pragma once
#include <QStringList>

QStringList Tips();  // in the player's language

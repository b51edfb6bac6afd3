// What the loading screen tells. Each of them is true where it leads, and helps.
#pragma once
#include <QStringList>

QStringList Tips(const QString& scene);  // in the player's language

// What it takes to found a guild, as players read it.
#pragma once
#include <QString>

QString FoundingCoin();  // its icon
QString FoundingRule();  // for name and player

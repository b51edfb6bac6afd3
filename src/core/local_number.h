// Numbers as the player's language writes them: 1,234.5 is 1.234,5 in Spanish and Portuguese. `Theme.thousands`
// does the same on screens.
#pragma once
#include <QString>

QString LocalizeNumber(QString englishNumber);  // a number, with its unit if it has one

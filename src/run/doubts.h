// Notes in the log, once for each player, that his game reports what no honest one can. Whoever looks into a
// complaint finds it there.
#pragma once
#include "session.h"

void Doubt(Player player);

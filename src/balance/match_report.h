// What many matches of bots tell, for whoever designs them.
#pragma once
#include "match_record.h"

QString Report(const QList<MatchRecord>& matches);
bool IsFair(const QList<MatchRecord>& matches);  // all that is demanded of each mode holds

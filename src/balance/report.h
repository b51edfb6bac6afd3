// What many runs say together, as tables of text: for each style and map, the cards, the faults of all,
// and which demands are met.
#pragma once
#include "run_record.h"

QString Report(const QList<RunRecord>& runs);

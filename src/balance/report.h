// What many runs say together, as tables of text: for each style and map, and the faults of all.
#pragma once
#include "run_record.h"

QString Report(const QList<RunRecord>& runs);

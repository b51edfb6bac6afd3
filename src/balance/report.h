// Summarizes many runs in text tables: statistics for each map and style, the cards, all faults, and which targets
// for the balance are met.
#pragma once
#include "run_record.h"

QString Report(const QList<RunRecord>& runs);

// The report's part on base defense: tables about the runs, and which targets for their balance are met.
#pragma once
#include "tally.h"

QString BaseDefenseReport(const tally::Runs& runs);
QString BaseDefenseGoalsReport(const tally::Runs& runs);

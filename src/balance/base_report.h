// The tables of runs in which a base was defended, and what is demanded of them.
#pragma once
#include "tally.h"

QString BaseReport(const tally::Runs& runs);
QString BaseDemands(const tally::Runs& runs);

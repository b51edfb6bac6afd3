// The light of a run: day, dusk, a long night, and dawn at its end.
#pragma once
#include "daylight.h"

Daylight LightOf(float part);  // of the run, from 0 to 1

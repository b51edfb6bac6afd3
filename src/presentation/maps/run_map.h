// What stands on a map, and where one can walk there.
#pragma once
#include "run_plan.h"

void BuildMap(const RunPlan& plan);

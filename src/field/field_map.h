// What stands on the first field, and where one can walk there.
#pragma once
#include "field_plan.h"
#include "game.h"

void BuildMap(const FieldPlan& plan);

// One whole run of the real game, without window and sound, on a new account. The same order gives the same run.
#pragma once
#include "run_record.h"

RunRecord PlayRun(const RunOrder& order);  // throws for a map or a hero that doesn't exist

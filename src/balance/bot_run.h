// Plays one whole run with a bot, headless and on a new account. The same `setup` always gives the same run.
#pragma once
#include "run_record.h"

RunRecord PlayRun(const BotRunSetup& setup);  // throws for a map or a hero that doesn't exist

// What the end of a run changes.
#pragma once
#include "request_result.h"
#include "session_records.h"

// Books score and gold; a won map opens the next one, and its first reward waits to be claimed.
RequestResult CompleteGameSession(const EndGameSessionData& run);

// The sessions that can be seen just now, also from inside another one.
#pragma once
#include <optional>

#include "session.h"
#include "task.h"

Task<std::optional<std::vector<SessionInfo>>> LookAround();  // none: nobody answers

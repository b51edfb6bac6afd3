// Where a component that shows advertising plugs in. Without one nobody is offered a video.
#pragma once
#include <functional>

#include "per_game.h"
#include "task.h"

namespace RewardedVideo {

inline const PerGame<std::function<Task<bool>()>> Provider;  // shows one; true: the reward has been earned

inline bool Available() { return bool(*Provider); }
Task<bool> WatchForKey();    // for the daily chest; as often as one likes
Task<bool> WatchForToken();  // for the wheel; once a day
bool UsedToday();            // the one for the wheel

}  // namespace RewardedVideo

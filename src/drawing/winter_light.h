// The hours of a winter's day, for ground that is pale by itself. Only whoever needs them sees them: everybody knows
// daylight.h.
#pragma once
#include "daylight.h"

namespace times {
inline const Daylight frosty{
    .sunFrom = {-.55f, .7f, -.4f},
    .sun = {.80f, .68f, .50f},
    .sky = {.42f, .48f, .60f},
    .earth = {.46f, .46f, .58f},
    .rim = {.50f, .46f, .36f},
    .haze = {-.01f, .0f, .02f},
    .lamps = .15f,
    .corners = .25f,
};
inline const Daylight alpenglow{
    .sunFrom = {-.78f, .5f, -.3f},
    .sun = {.98f, .56f, .42f},
    .sky = {.42f, .42f, .66f},
    .earth = {.48f, .36f, .54f},
    .rim = {1.0f, .52f, .40f},
    .haze = {.02f, -.05f, .01f},
    .lamps = .6f,
    .corners = .45f,
};
inline const Daylight polarNight{
    .sunFrom = {.4f, .78f, -.4f},
    .sun = {.36f, .46f, .50f},
    .sky = {.34f, .40f, .62f},
    .earth = {.28f, .26f, .50f},
    .rim = {.60f, .95f, 1.2f},
    .haze = {-.10f, -.08f, .0f},
    .lamps = 1,
    .corners = .7f,
};
}  // namespace times

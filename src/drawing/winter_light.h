// The hours of a winter's day, for ground that is pale by itself. Only whoever needs them sees them: everybody knows
// daylight.h.
#pragma once
#include "daylight.h"

namespace times {
inline const Daylight frosty{
    .sunFrom = {-.55f, .7f, -.4f},
    .sun = {.88f, .76f, .54f},
    .sky = {.44f, .49f, .60f},
    .earth = {.46f, .46f, .58f},
    .rim = {.50f, .46f, .36f},
    .haze = {-.01f, .0f, .02f},
    .lamps = .15f,
    .corners = .25f,
};
inline const Daylight alpenglow{
    .sunFrom = {-.78f, .5f, -.3f},
    .sun = {1.10f, .74f, .44f},
    .sky = {.48f, .46f, .56f},
    .earth = {.54f, .40f, .50f},
    .rim = {1.0f, .60f, .40f},
    .haze = {.05f, -.02f, -.05f},
    .lamps = .5f,
    .corners = .45f,
};
inline const Daylight polarNight{
    .sunFrom = {.4f, .78f, -.4f},
    .sun = {.42f, .52f, .50f},
    .sky = {.38f, .44f, .60f},
    .earth = {.32f, .30f, .50f},
    .rim = {.60f, .95f, 1.2f},
    .haze = {-.07f, -.05f, .0f},
    .lamps = 1,
    .corners = .7f,
};
}  // namespace times

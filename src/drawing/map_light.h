// Times of day that are used by a single map each. daylight.h doesn't have them, since many files include it.
#pragma once
#include "daylight.h"

namespace times {
// Winter, for ground that is already pale.
inline const Daylight frosty{
    .sunFrom = {-.55f, .7f, -.4f},
    .sun = {.88f, .76f, .54f},
    .sky = {.44f, .49f, .60f},
    .earth = {.46f, .46f, .58f},
    .rim = {.50f, .46f, .36f},
    .haze = {-.01f, .0f, .02f},
    .lamps = .15f,
    .vignette = .25f,
};
inline const Daylight alpenglow{
    .sunFrom = {-.78f, .5f, -.3f},
    .sun = {1.10f, .74f, .44f},
    .sky = {.48f, .46f, .56f},
    .earth = {.54f, .40f, .50f},
    .rim = {1.0f, .60f, .40f},
    .haze = {.05f, -.02f, -.05f},
    .lamps = .5f,
    .vignette = .45f,
};
inline const Daylight polarNight{
    .sunFrom = {.4f, .78f, -.4f},
    .sun = {.42f, .52f, .50f},
    .sky = {.38f, .44f, .60f},
    .earth = {.32f, .30f, .50f},
    .rim = {.60f, .95f, 1.2f},
    .haze = {-.07f, -.05f, .0f},
    .lamps = 1,
    .vignette = .7f,
};

// For the bottom of a ravine.
inline const Daylight murk{
    .sunFrom = {-.35f, .85f, -.35f},
    .sun = {.74f, .68f, .44f},
    .sky = {.40f, .48f, .50f},
    .earth = {.44f, .42f, .42f},
    .rim = {.50f, .56f, .34f},
    .haze = {-.02f, .0f, -.01f},
    .lamps = .55f,
    .vignette = .55f,
};
inline const Daylight embers{
    .sunFrom = {.74f, .56f, -.32f},
    .sun = {.86f, .62f, .36f},
    .sky = {.40f, .42f, .56f},
    .earth = {.42f, .34f, .40f},
    .rim = {1.0f, .50f, .26f},
    .haze = {-.03f, -.04f, -.03f},
    .lamps = .9f,
    .vignette = .65f,
};
inline const Daylight bogLight{
    .sunFrom = {-.4f, .76f, -.4f},
    .sun = {.54f, .46f, .42f},
    .sky = {.40f, .40f, .52f},
    .earth = {.34f, .34f, .42f},
    .rim = {.40f, 1.1f, .85f},
    .haze = {-.05f, -.08f, -.03f},
    .lamps = 1,
    .vignette = .8f,
};
}  // namespace times

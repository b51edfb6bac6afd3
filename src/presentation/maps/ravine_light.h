// Hours at the bottom of a ravine: light comes from above alone, and at last from the bog.
#pragma once
#include "daylight.h"

namespace ravineLight {
inline const Daylight murk{
    .sunFrom = {-.35f, .85f, -.35f},
    .sun = {.74f, .68f, .44f},
    .sky = {.40f, .48f, .50f},
    .earth = {.44f, .42f, .42f},
    .rim = {.50f, .56f, .34f},
    .haze = {-.02f, .0f, -.01f},
    .lamps = .55f,
    .corners = .55f,
};
inline const Daylight embers{
    .sunFrom = {.74f, .56f, -.32f},
    .sun = {.86f, .62f, .36f},
    .sky = {.40f, .42f, .56f},
    .earth = {.42f, .34f, .40f},
    .rim = {1.0f, .50f, .26f},
    .haze = {-.03f, -.04f, -.03f},
    .lamps = .9f,
    .corners = .65f,
};
inline const Daylight bogLight{
    .sunFrom = {-.4f, .76f, -.4f},
    .sun = {.54f, .46f, .42f},
    .sky = {.40f, .40f, .52f},
    .earth = {.34f, .34f, .42f},
    .rim = {.40f, 1.1f, .85f},
    .haze = {-.05f, -.08f, -.03f},
    .lamps = 1,
    .corners = .8f,
};
}  // namespace ravineLight

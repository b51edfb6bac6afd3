// Physics layers of a run. They decide what shots and other triggers can touch.
#pragma once

namespace layers {
constexpr int environment = 0, monsters = 1, heroes = 2, shots = 3, shields = 4, drops = 5, walls = 6, boxes = 7,
              monsterShots = 8, sensors = 9, water = 10;
}

// Who can touch whom in a run.
#pragma once

namespace layers {
constexpr int standing = 0, monsters = 1, heroes = 2, shots = 3, shields = 4, walls = 6;
}

// Who can touch whom in the first field.
#pragma once

namespace layer {
constexpr int standing = 0, rotten = 1, hero = 2;
}

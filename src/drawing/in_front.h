// Distances in m up to which important objects show through whatever is in front of them: they are drawn nearer to
// the camera (see `Camera::MovedTowardEyeAtSameApparentSize`).
#pragma once

namespace inFront {
inline constexpr float boss = 2;     // bosses and other large monsters: in front of the crowd around their feet
inline constexpr float warning = 5;  // the border of a telegraph: in front of the crowd
inline constexpr float monsterShot = 6;
inline constexpr float ownHero = 7;
}  // namespace inFront

// What matters more is seen first: it is drawn so many metres nearer to the eye than it is (`Camera::Nearer`), and
// so shows through what stands or flies before it.
#pragma once

namespace inFront {
inline constexpr float boss = 2;     // or elite: before the crowd round his feet
inline constexpr float warning = 5;  // its border: before the tallest monster
inline constexpr float monsterShot = 6;
inline constexpr float ownHero = 7;
}  // namespace inFront

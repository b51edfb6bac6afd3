// How a loading screen passes its time: the bar never races ahead, and the little hero on it varies his blows.
// Progress and rolls are shares, 0 to 1.
#pragma once

namespace LoadingRun {

constexpr float MinimumSeconds = 5;  // each loading screen stays that long

float SecondsLeft(float shownAt, float now);
float ShownProgress(float real, float elapsed);
float EstimatedProgress(float elapsed);                  // where nobody knows the real one
float Follow(float shown, float target, float maxStep);  // never goes back
int NextAttack(int last, int count, float roll);         // another one than `last`, which may be -1

}  // namespace LoadingRun

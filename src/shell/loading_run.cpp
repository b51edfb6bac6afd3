#include "loading_run.h"

#include <algorithm>

namespace {

float ClampToFraction(float value) { return std::clamp(value, 0.f, 1.f); }

}  // namespace

float LoadingRun::SecondsLeft(float shownAt, float now) { return std::max(0.f, shownAt + MinimumSeconds - now); }
float LoadingRun::EstimatedProgress(float elapsed) { return ClampToFraction(elapsed / MinimumSeconds); }
float LoadingRun::ShownProgress(float realProgress, float elapsed) {
  return std::min(ClampToFraction(realProgress), EstimatedProgress(elapsed));
}

float LoadingRun::Follow(float shown, float target, float maxStep) {
  return shown >= target ? shown : std::min(target, shown + std::max(0.f, maxStep));
}

int LoadingRun::NextAttack(int last, int count, float roll) {
  if (count < 2) return 0;
  const bool repeats = last >= 0 && last < count;
  const int others = repeats ? count - 1 : count;
  const int next = std::min(int(ClampToFraction(roll) * float(others)), others - 1);
  return repeats && next >= last ? next + 1 : next;
}

#include "hit_squash.h"

#include "tween.h"

namespace {

constexpr float squashPart = .35f;  // fraction of the time for squashing; in the rest the object springs back

}  // namespace

void HitSquash::Squash(float lostHeightFraction, float seconds) {
  if (isSquashed || !IsRunning() || Tween::IsRunningOn(object())) return;
  isSquashed = true;
  normalScale = object().local.scale;
  squashedScale = {normalScale.x * (1 + lostHeightFraction), normalScale.y * (1 - lostHeightFraction),
                   normalScale.z * (1 + lostHeightFraction)};
  duration = seconds;
  begun = real().now;
}

void HitSquash::Update() {
  if (!isSquashed) return;
  const float progress = float(real().now - begun) / duration;
  if (!(progress < 1)) return RestoreScale();
  const float flatness = progress < squashPart ? ease::OutQuad(progress / squashPart)
                                               : 1 - ease::OutBack((progress - squashPart) / (1 - squashPart));
  object().local.scale = normalScale + (squashedScale - normalScale) * flatness;
}

void HitSquash::RestoreScale() {
  if (std::exchange(isSquashed, false)) object().local.scale = normalScale;
}

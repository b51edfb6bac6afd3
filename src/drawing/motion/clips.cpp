#include "clips.h"

#include <algorithm>
#include <cmath>

Pose PoseAt(const AnimationClip& clip, const Figure& figure, float seconds) {
  const float t = seconds / clip.SecondsFor(figure);
  Pose pose;
  clip.computePose(figure, clip.Repeats() ? t - std::floor(t) : std::min(t, 1.f), pose);
  return pose;
}

namespace clips {

std::span<const AnimationClip* const> All() {
  static constexpr const AnimationClip* all[] = {
      &idle,    &idleProud, &idleSneaky, &run[0],     &run[1],    &run[2],    &run[3],   &run[4],  &run[5],
      &run[6],  &run[7],    &dash,       &slash,      &chop,      &stab,      &whirl,    &shoot,   &toss,
      &cast,    &summon,    &smash,      &bite,       &headbutt,  &spit,      &flinch,   &dizzy,   &topple,
      &flatten, &blownAway, &spinOut,    &hatch,      &cheer,     &talk,      &backflip, &showOff, &open,
      &work,    &recoil,    &charge,     &rush,       &trundle,   &stomp,     &roar,     &plant,   &kick,
      &sway,    &grind,     &roam,       &quickShoot, &quickToss, &quickCast,
  };
  return all;
}

const AnimationClip* Find(std::string_view name) {
  const auto found = std::ranges::find(All(), name, [](const AnimationClip* clip) { return clip->name; });
  return found != All().end() ? *found : nullptr;
}

}  // namespace clips

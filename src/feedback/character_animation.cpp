#include "character_animation.h"

#include "clips.h"

const Clip* ClipNamed(const ClipName& name) { return clips::Find(name.name.toStdString()); }

PartMask PartsOf(AvatarMask mask) {
  switch (mask) {
    case AvatarMask::None:
      return {};
    case AvatarMask::UpperBody:
      return upperBody;
    case AvatarMask::Arms:
      return {Limb::Head, Limb::RightArm, Limb::LeftArm, Limb::RightWing, Limb::LeftWing};
  }
  return {};
}

DirectionalAnimSet DirectionalAnimSet::Running() {
  return {{{"Run"}},     {{"RunForwardRight"}}, {{"RunRight"}}, {{"RunBackRight"}},
          {{"RunBack"}}, {{"RunBackLeft"}},     {{"RunLeft"}},  {{"RunForwardLeft"}}};
}

void ReplaceClips(AnimatorController& controller, const std::string& prefix, const DirectionalAnimSet& set) {
  const std::pair<const char*, const AnimClipData*> ways[] = {
      {"N", &set.forward}, {"NE", &set.forwardRight}, {"E", &set.right}, {"SE", &set.backRight},
      {"S", &set.back},    {"SW", &set.backLeft},     {"W", &set.left},  {"NW", &set.forwardLeft}};
  for (const auto& [suffix, data] : ways)
    controller.Replace(prefix + suffix, ClipNamed(data->clip ? data->clip : set.forward.clip));
}

#include "hit_flash.h"

#include "game.h"

namespace {

constexpr float maxOpacity = .75f;      // opacity of the color; the model stays recognizable
constexpr float recoverySeconds = .5f;  // after this pause a flash has full strength again

}  // namespace

void HitFlash::Flash(Color color) {
  if (!IsRunning()) return;
  if (IsFlashing() && real().now - begun < retriggerCooldown) return;
  StopFlash();
  std::erase_if(renderers, [](const Ref<Model>& model) { return !model; });
  if (renderers.empty()) renderers = object().FindAllInSubtree<Model>();
  isFlashing = !renderers.empty();
  current = color;
  strength = real().now - begun < recoverySeconds ? repeatStrength : 1;
  begun = real().now;
}

void HitFlash::Update() {
  if (!IsFlashing()) return;
  const float in = std::max(flashInSeconds, 0.f), out = std::max(flashOutSeconds, 0.f);
  const float since = float(real().now - begun);
  if (since >= in + out) return StopFlash();
  SetFlashStrength(since < in ? since / in : 1 - (since - in) / out);
}

void HitFlash::SetFlashStrength(float fraction) {
  const float brightest = std::max({current.r, current.g, current.b, 1.f});
  for (const Ref<Model>& model : renderers) {
    if (!model) continue;
    model->flash = {current.r / brightest, current.g / brightest, current.b / brightest};
    model->flashStrength = fraction * strength * maxOpacity;
  }
}

void HitFlash::StopFlash() {
  if (std::exchange(isFlashing, false)) SetFlashStrength(0);
}

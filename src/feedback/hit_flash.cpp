#include "hit_flash.h"

#include "game.h"

void HitFlash::Flash(Colour colour) {
  if (!IsRunning()) return;
  if (IsFlashing() && real().now - begun < retriggerCooldown) return;
  End();
  flashing = renderers.empty() ? object().FindBelow<Model>() : renderers;
  current = colour;
  begun = real().now;
}

void HitFlash::Update() {
  if (!IsFlashing()) return;
  const float in = std::max(flashInSeconds, 0.f), out = std::max(flashOutSeconds, 0.f);
  const float since = float(real().now - begun);
  if (since >= in + out) return End();
  Light(since < in ? since / in : 1 - (since - in) / out);
}

void HitFlash::Light(float share) {
  for (const Ref<Model>& model : flashing) {
    if (model) model->flash = {current.r * share, current.g * share, current.b * share};
  }
}

void HitFlash::End() {
  Light(0);
  flashing.clear();
}

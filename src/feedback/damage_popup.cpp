#include "damage_popup.h"

#include <cmath>

#include "signs.h"
#include "views.h"

namespace {

constexpr float size = .5f;  // m
constexpr float criticalScaleBoost = 1.3f;
constexpr float apart = .8f;  // m over which quick ones spread, so that each can be read
constexpr Colour white = 0xFFFFFF, orange{1, .4f, 0};

const PerGame<int> shown;

}  // namespace

void DamagePopup::Show(int amount, Vector3 worldPos, bool critical) {
  if (!CameraView::Named()) return;
  const float aside = std::fmod(float(++*shown % 1000) * .618034f, 1.f) - .5f;
  ::Show({.place = worldPos + Vector3{aside * apart, 0, 0},
          .number = -amount,
          .colour = critical ? orange : white,
          .size = critical ? size * criticalScaleBoost : size});
}

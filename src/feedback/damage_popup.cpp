#include "damage_popup.h"

#include "signs.h"
#include "views.h"

namespace {

constexpr float size = .5f;  // m
constexpr float criticalScaleBoost = 1.3f;
constexpr Colour white = 0xFFFFFF, orange{1, .4f, 0};

}  // namespace

void DamagePopup::Show(int amount, Vector3 worldPos, bool critical) {
  if (!CameraView::Named()) return;
  ::Show({.place = worldPos,
          .number = -amount,
          .colour = critical ? orange : white,
          .size = critical ? size * criticalScaleBoost : size});
}

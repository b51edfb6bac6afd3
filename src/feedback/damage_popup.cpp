#include "damage_popup.h"

#include "signs.h"
#include "views.h"

namespace {

constexpr float foeSize = .5f, friendSize = .62f;  // m
constexpr float criticalScaleBoost = 1.3f;
constexpr Colour white = 0xFFFFFF, orange{1, .4f, 0}, red = 0xFF4552;

}  // namespace

void DamagePopup::Show(int amount, Vector3 worldPos, bool critical, Victim victim) {
  if (!CameraView::Named()) return;
  const bool isFriend = victim == Victim::Friend;
  const Colour ofFoe = critical ? orange : white;
  ::Show({.place = worldPos,
          .number = -amount,
          .colour = isFriend ? red : ofFoe,
          .size = (isFriend ? friendSize : foeSize) * (critical ? criticalScaleBoost : 1)});
}

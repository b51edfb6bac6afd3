#include "damage_popup.h"

#include <algorithm>
#include <utility>

#include "game.h"
#include "signs.h"
#include "views.h"

namespace {

constexpr float foeSize = .5f, friendSize = .62f;  // m
constexpr float criticalScaleBoost = 1.3f;
constexpr Colour white = 0xFFFFFF, orange{1, .4f, 0}, red = 0xFF4552;

// Nobody reads hundreds of numbers, and they would hide the fight: in a flood only some of them jump.
struct Allowance {
  static constexpr double atOnce = 12, perSecond = 18;

  bool Take() {
    const double now = Game::Current().time.now;
    left = std::min(left + (now - std::exchange(asked, now)) * perSecond, atOnce);
    if (left < 1) return false;
    --left;
    return true;
  }

  double left = atOnce, asked = 0;  // numbers; s
};
const PerGame<Allowance> plainHits, criticalHits;

}  // namespace

void DamagePopup::Show(int amount, Vector3 worldPos, bool critical, Victim victim) {
  const bool isFriend = victim == Victim::Friend;
  if (!isFriend && !(critical ? criticalHits : plainHits)->Take()) return;
  if (!CameraView::Named()) return;
  const Colour ofFoe = critical ? orange : white;
  ::Show({.place = worldPos,
          .number = -amount,
          .colour = isFriend ? red : ofFoe,
          .size = (isFriend ? friendSize : foeSize) * (critical ? criticalScaleBoost : 1)});
}

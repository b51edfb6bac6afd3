#include "damage_popup.h"

#include <algorithm>
#include <utility>

#include "game.h"
#include "signs.h"
#include "views.h"

namespace {

constexpr float foeSize = .5f, friendSize = .66f, slightSize = .36f;  // m
constexpr int slight = 5;                                             // points: less is a tick of fire or poison
constexpr double slightCounts = 2.5;                                  // so many numbers: fewer of them jump
constexpr float criticalScaleBoost = 1.3f;
constexpr Colour white = 0xFFFFFF, orange{1, .4f, 0}, red = 0xFF4552;

// Nobody reads hundreds of numbers, and they would hide the fight: in a flood only some of them jump.
struct Allowance {
  static constexpr double atOnce = 6, perSecond = 6;

  bool Take(double count) {
    const double now = Game::Current().time.now;
    left = std::min(left + (now - std::exchange(asked, now)) * perSecond, atOnce);
    if (left < count) return false;
    left -= count;
    return true;
  }

  double left = atOnce, asked = 0;  // numbers; s
};
const PerGame<Allowance> slightHits, plainHits, criticalHits;

}  // namespace

void DamagePopup::Show(int amount, Vector3 worldPos, bool critical, Victim victim) {
  const bool isFriend = victim == Victim::Friend, isSlight = victim == Victim::Summon || amount < slight;
  if (!isFriend && !(critical   ? criticalHits
                     : isSlight ? slightHits
                                : plainHits)
                        ->Take(isSlight ? slightCounts : 1))
    return;
  if (!CameraView::Named()) return;
  const Colour ofFoe = critical ? orange : white;
  const float size = isFriend ? friendSize : isSlight ? slightSize : foeSize;
  ::Show({.place = worldPos,
          .number = -amount,
          .colour = victim == Victim::Foe ? ofFoe : red,
          .size = size * (critical ? criticalScaleBoost : 1)});
}

#include "field_effects.h"

#include "field_camera.h"
#include "particles.h"
#include "rotten.h"
#include "signs.h"
#include "sounds.h"

namespace {

constexpr Colour white = 0xFFFFFF, heavy = 0xFFC62E, pain = 0xFF5A4D;
constexpr float heavyWeight = 3;  // whose fall one feels

// The world holds its breath for a moment of real time.
Task<> HoldBreath(float seconds) {
  const auto slow = Game::Current().timeScale.Ask(.15f);
  co_await Game::Current().real.Wait(seconds);
}

}  // namespace

void ShowBlow(const Rotten& struck, const Blow& blow) {
  const Vector3 head = struck.object().Position() + Vector3{0, struck.plan.size * 1.1f, 0};
  Burst(blow.critical ? "heavy_hit" : "hit", head - Vector3{0, .5f, .2f});
  sounds->Play(blow.critical ? "critical" : "hit-soft", {.place = head});
  if (!(blow.damage > 0)) return;
  Show({.place = head,
        .number = int(blow.damage + .5f),
        .colour = blow.critical ? heavy : white,
        .size = blow.critical ? .8f : .5f,
        .seconds = .6f});
}

void ShowKill(const Rotten& fallen) {
  const Vector3 place = fallen.object().Position();
  const bool isHeavy = fallen.plan.weight > heavyWeight;
  Burst("juice", place + Vector3{0, .5f, 0});
  sounds->Play(isHeavy ? "enemy-death-big" : "enemy-death-small", {.place = place});
  FieldCamera::Singleton->Shake(isHeavy ? .9f : .16f);
  if (isHeavy) HoldBreath(fallen.plan.isBoss ? .5f : .12f).Detach();
}

void ShowStomp(Vector3 place) {
  Burst("shock", place);
  Burst("dust", place);
  FieldCamera::Singleton->Shake(.8f);
  sounds->Play("mortar", {.place = place});
}

void ShowBurst(Vector3 place, float reach) {
  Burst("yolk", place);
  if (reach > 0) sounds->Play("splat", {.place = place});
}

void ShowHurt(Vector3 place, float damage, bool isFelt) {
  Show({.place = place + Vector3{0, 2, 0}, .number = int(damage + .5f), .colour = pain, .size = .7f});
  if (isFelt) FieldCamera::Singleton->Shake(.35f + damage / 40);
}

void ShowDust(Vector3 place) {
  Burst("dust", place);
  sounds->Play("sword-swing", {.place = place});
}

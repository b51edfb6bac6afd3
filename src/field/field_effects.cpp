#include "field_effects.h"

#include "field_camera.h"
#include "flashes.h"
#include "palette.h"
#include "rotten.h"
#include "sounds.h"

namespace {

constexpr Colour heavy = 0xFFC62E, dust = 0xE9D9B6, rotDust = 0xC9B2F0;
constexpr float heavyWeight = 3;  // whose fall one feels

void HoldBreath(float seconds, float speed) {
  [](float seconds, float speed) -> Task<> {
    const auto slow = Game::Current().timeScale.Ask(speed);
    co_await Game::Current().real.Wait(seconds);
  }(seconds, speed)
                                        .Detach();
}

}  // namespace

void ShowDamage(Vector3 place, float damage, bool critical) {
  Flashes::Singleton->Add({.kind = Flash::Star,
                           .place = place - Vector3{0, .5f, .2f},
                           .size = critical ? 1.1f : .7f,
                           .seconds = .12f,
                           .colour = palette::yolkLight});
  Flashes::Singleton->Add({.kind = Flash::Number,
                           .place = place,
                           .size = critical ? .8f : .52f,
                           .seconds = .6f,
                           .colour = critical ? heavy : palette::white,
                           .number = int(damage + .5f)});
}

void ShowSplat(Vector3 place, float burst) {
  place.y = 0;
  Flashes::Singleton->Add(
      {.kind = Flash::Splat, .place = place, .size = .7f + burst * 1.7f, .seconds = .7f, .colour = palette::yolk});
  if (burst > 0)
    Flashes::Singleton->Add(
        {.kind = Flash::Ring, .place = place, .size = burst * 2.2f, .seconds = .2f, .colour = palette::yolkLight});
}

void ShowPuff(Vector3 place, float size) {
  Flashes::Singleton->Add(
      {.kind = Flash::Puff, .place = place + Vector3{0, .3f, 0}, .size = size, .seconds = .4f, .colour = rotDust});
}

void ShowHurt(Vector3 place, float damage, bool isFelt) {
  Flashes::Singleton->Add({.kind = Flash::Number,
                           .place = place + Vector3{0, 2, 0},
                           .size = .7f,
                           .seconds = .7f,
                           .colour = 0xFF5A4D,
                           .number = int(damage + .5f)});
  if (isFelt) FieldCamera::Singleton->Shake(.35f + damage / 40);
}

void ShowStomp(Vector3 place, float radius) {
  Flashes::Singleton->Add(
      {.kind = Flash::Ring, .place = place, .size = radius * 2.6f, .seconds = .35f, .colour = dust});
  FieldCamera::Singleton->Shake(.8f);
  sounds->Play("mortar", {.place = place});
}

void ShowKill(const Rotten& fallen) {
  const Vector3 place = fallen.object().Position();
  const bool isHeavy = fallen.plan.weight > heavyWeight;
  sounds->Play(isHeavy ? "enemy-death-big" : "enemy-death-small", {.place = place});
  FieldCamera::Singleton->Shake(isHeavy ? .9f : .16f);
  if (isHeavy) HoldBreath(fallen.plan.isBoss ? .5f : .12f, .15f);
}

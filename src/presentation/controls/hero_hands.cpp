#include "hero_hands.h"

#include "audio_manager.h"
#include "character_entity.h"
#include "event_bus.h"
#include "input.h"
#include "particles.h"
#include "views.h"

namespace {

constexpr float arrived = .4f;                       // m from the mouse
constexpr float dashSpeed = 17, dashDuration = .2f;  // m/s, s

Vector3 WayByKeys() {
  const auto held = [](Qt::Key key, Qt::Key other) {
    return input->keys.Held(key) || input->keys.Held(other) ? 1.f : 0.f;
  };
  const Vector3 way{held(Qt::Key_D, Qt::Key_Right) - held(Qt::Key_A, Qt::Key_Left), 0,
                    held(Qt::Key_W, Qt::Key_Up) - held(Qt::Key_S, Qt::Key_Down)};
  return Normalized(way);
}

}  // namespace

void HeroHands::Update() {
  way = WayByKeys();
  const Stick& stick = input->sticks["walk"];
  if (stick.held) way = {stick.way.x(), 0, stick.way.y()};
  if (const Pointer* mouse = input->OnWorld(); mouse && mouse->held) {
    const Vector3 aim = CameraView::Named()->Seen().OnGround(input->ShareOfWindow(mouse->position));
    const Vector3 there = aim - object().Position();
    if (FlatLength(there) > arrived) way = Normalized({there.x, 0, there.z});
  }
  object().Find<CharacterEntity>()->Move(way);
  if (input->keys.Pressed(Qt::Key_Space) || input->buttons.Pressed(Qt::RightButton)) Dash();
}

void HeroHands::Dash() {
  const Ref<CharacterEntity> hero = object().Find<CharacterEntity>();
  if (DashRest() > 0 || hero->IsDead() || hero->IsStunned() || game().paused) return;
  dashReady = match().now + dashPause;
  const Vector3 ahead = FlatLength(way) > .1f ? way : object().WorldPlace().rotation * Vector3{0, 0, 1};
  EventBus::Publish(PlayerDashEvent{hero, Normalized(ahead), dashSpeed, dashDuration, {}});
  Burst("dust", object().Position());
  AudioManager::Singleton->PlayAudio("dash", "vfx", object().Position());
}

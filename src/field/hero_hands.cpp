#include "hero_hands.h"

#include "field_hero.h"
#include "input.h"
#include "views.h"

namespace {

constexpr float arrived = .4f;  // m from the mouse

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
  const auto hero = object().Find<FieldHero>();
  hero->way = WayByKeys();
  const Stick& stick = input->sticks["walk"];
  if (stick.held) hero->way = {stick.way.x(), 0, stick.way.y()};
  if (const Pointer* mouse = input->OnWorld(); mouse && mouse->held) {
    const Vector3 aim = CameraView::Named()->Seen().OnGround(input->ShareOfWindow(mouse->position));
    const Vector3 way = aim - object().Position();
    if (FlatLength(way) > arrived) hero->way = Normalized({way.x, 0, way.z});
  }
  if (input->keys.Pressed(Qt::Key_Space) || input->buttons.Pressed(Qt::RightButton)) hero->Dash();
}

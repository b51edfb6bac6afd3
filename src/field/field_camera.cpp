#include "field_camera.h"

#include "field_hero.h"
#include "field_run.h"

namespace {

constexpr float height = 11;      // m of the picture's height
constexpr float beyond = 5;       // m that one sees past the edge of the field
constexpr float ahead = .22f;     // s of its way that the hero is looked ahead
constexpr float haste = 5;        // 1/s
constexpr float calming = 2.6f;   // 1/s
constexpr float farthest = .35f;  // m that the hardest shake moves the picture

}  // namespace

void FieldCamera::Follow(const Ref<FieldHero>& hero) {
  const auto object = GameObject::Create("camera");
  object->Add<FieldCamera>()->hero = hero;
  object->Add<CameraView>()->camera.height = height;
}

Vector3 FieldCamera::Focus() const {
  const FieldPlan& plan = FieldRun::Singleton->plan;
  const Vector3 focus = hero->object().Position() + hero->Velocity() * ahead;
  const float halfPicture = height * object().Find<CameraView>()->camera.aspect / 2;
  const float sideways = std::max(0.f, plan.width / 2 + beyond - halfPicture), deep = plan.depth / 2 - 3;
  return {std::clamp(focus.x, -sideways, sideways), 0, std::clamp(focus.z, -deep, deep)};
}

void FieldCamera::LateUpdate() {
  const float seconds = time().delta;
  const Vector3 place = object().Position();
  object().MoveTo(place + (Focus() - place) * (1 - std::exp(-haste * seconds)));
  sounds->ear = place;

  shaking *= std::exp(-calming * seconds);
  const float now = float(time().now), far = shaking * shaking * farthest;
  object().Find<CameraView>()->camera.target = {far * std::sin(now * 61), 0, far * std::sin(now * 47 + 2)};
}

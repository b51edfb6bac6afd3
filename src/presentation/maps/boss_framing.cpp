#include "boss_framing.h"

#include <algorithm>

#include "boss_display.h"
#include "edge_framing.h"
#include "game.h"
#include "monster_entity.h"
#include "top_down_camera_controller.h"
#include "ui_gameplay.h"

namespace {

constexpr float share = .45f;          // of the way to him
constexpr float tall = 4.5f;           // m of ground behind him that his upper half covers
constexpr float furthest = 3.5f;       // m: the hero keeps room to see what comes
constexpr float held = 13, gone = 18;  // m between which it lets go of him
constexpr float pace = 3;              // 1/s: his charges don't tear the picture away

// What has to be added to the camera's usual offset from the hero, for a boss who is so far from him.
Vector3 LeanTowards(Vector3 boss, Vector3 usual) {
  const float hold = std::clamp((gone - Length(boss)) / (gone - held), 0.f, 1.f);
  const float behind = std::clamp(tall + boss.z, 0.f, tall);  // of one in front it is the feet that matter
  return (Approach({}, (boss + Vector3{0, 0, behind}) * share, furthest) - usual) * hold;
}

}  // namespace

void BossFraming::Update() {
  const Ref<TopDownCameraController> camera = object().Find<TopDownCameraController>();
  const Ref<UIGameplay>& screen = *UIGameplay::Singleton;
  if (screen && screen->bossDisplay->Shown()) boss = screen->bossDisplay->Shown()->object();
  if (boss && !boss->IsActive()) boss = {};
  const Ref<GameObject> hero = camera->Target();
  Vector3 wanted = boss && hero ? LeanTowards(Flat(boss->Position() - hero->Position()), camera->targetOffset)
                                : Vector3{0, 0, usualAhead};
  if (const auto edges = object().Find<EdgeFraming>(); edges && hero) {
    const float usual = hero->Position().x + camera->targetOffset.x;
    wanted.x = std::clamp(usual + wanted.x, -edges->FurthestAside(), edges->FurthestAside()) - usual;
  }
  const float step = std::min(1.f, pace * time().delta);
  camera->lateralViewAngle = std::lerp(camera->lateralViewAngle, wanted.x, step);
  camera->framingAhead = std::lerp(camera->framingAhead, wanted.z, step);
}

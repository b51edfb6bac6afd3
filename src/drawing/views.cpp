#include "views.h"

#include <algorithm>

#include "detail.h"
#include "foreground.h"
#include "game.h"
#include "signs.h"
#include "sky.h"

Camera CameraView::Seen() const {
  Camera seen = camera;
  seen.target += object().Position();
  return seen;
}

Ref<CameraView> CameraView::Named(std::string_view name) {
  Ref<CameraView> found;
  game().world.ForEach<CameraView>([&](CameraView& view) {
    if (view.name == name) found = &view;
  });
  return found;
}

namespace {

void LeaveOutShadows(Picture& picture) {
  for (Picture::Kind& same : picture.things) {
    same.bare.insert(same.bare.end(), same.casting.begin(), same.casting.end());
    same.casting.clear();
    same.shadows.clear();
  }
}

}  // namespace

void TakePicture(Picture& picture, const Camera& camera) {
  picture.Clear();
  picture.camera = camera;
  picture.light = sky->Now();
  picture.ground = nullptr;
  Game::Current().world.ForEach<Drawable>(
      [&](const Drawable& drawable) { Guard(drawable, [&] { drawable.Draw(picture); }); });
  if (detail->level < 1) LeaveOutShadows(picture);
  DrawJumpingNumbers(picture);
  Game::Current().world.ForEach<Foreground>(
      [&](const Foreground& front) { Guard(front, [&] { front.Draw(picture); }); });
}

Views::Views() {
  Game::Current().drawing.push_back([this] { Draw(); });
}

void Views::Draw() {
  std::erase_if(viewers, [](const auto& viewer) { return viewer.expired(); });
  for (const auto& one : viewers) {
    const std::shared_ptr<Viewer> viewer = one.lock();
    if (!viewer->looks()) continue;
    const Ref<CameraView> view = CameraView::Named(viewer->camera);
    if (!view) continue;
    view->camera.aspect = viewer->aspect;
    TakePicture(viewer->picture, view->Seen());
    viewer->picture.waitsForGround = waitForGround;
    viewer->tell();
  }
}

#include "flashes.h"

#include "ease.h"

namespace {

const Curve jump{{0, .4f}, {.25f, 1.25f}, {.4f, 1}, {.8f, 1}, {1, .3f}};  // size of a number
constexpr float rise = .9f;                                               // m
constexpr std::size_t most = 200;

}  // namespace

void Flashes::Add(Flash flash) {
  if (all.size() >= most) all.erase(all.begin());
  flash.born = time().now;
  all.push_back(flash);
}

void Flashes::Update() {
  std::erase_if(all, [](const Flash& flash) { return time().now - flash.born >= flash.seconds; });
}

void Flashes::Draw(Picture& picture) const {
  for (const Flash& flash : all) {
    const float part = float(time().now - flash.born) / flash.seconds, left = 1 - part;
    switch (flash.kind) {
      case Flash::Number:
        picture.AddNumber(flash.place + Vector3{0, rise * ease::OutCubic(part), 0}, flash.number,
                          flash.size * jump(part), flash.colour);
        break;
      case Flash::Star:
        picture.AddImage(picture.onTop, sprites::Star, flash.place, flash.size * (.7f + .5f * part), flash.colour);
        break;
      case Flash::Puff:
        picture.AddImage(picture.onTop, sprites::Puff, flash.place + Vector3{0, part * .5f, 0},
                         flash.size * (.6f + .7f * ease::OutCubic(part)), flash.colour, left);
        break;
      case Flash::Splat:
        picture.AddMark(sprites::Splat, flash.place,
                        flash.size * (.6f + .4f * ease::OutCubic(std::min(1.f, part * 4))), flash.colour, left);
        break;
      case Flash::Ring:
        picture.AddMark(sprites::Ring, flash.place, flash.size * ease::OutCubic(part), flash.colour, left);
        break;
    }
  }
}

#include "signs.h"

#include <algorithm>

#include "ease.h"
#include "game.h"
#include "sign_sheet.h"

namespace {

void AddSign(Picture& picture, Vector3 at, const SignSheet::Sign& sign, float height, Colour colour,
             float opacity) {
  picture.signs.push_back(
      {at, height * sign.aspect, height, 0, 0, sign.part, 1, colour.WithFinish(opacity).Packed()});
}

class JumpingNumbers : public Drawable {
 public:
  struct Shown {
    JumpingNumber what;
    double since;  // s
  };
  std::vector<Shown> all;

  void Update() override {
    std::erase_if(all, [now = time().now](const Shown& one) { return now - one.since >= one.what.seconds; });
  }

  void Draw(Picture& picture) const override {
    for (const auto& [what, since] : all) {
      const float t = std::min(float(time().now - since) / what.seconds, 1.f);
      const float grown = ease::OutBack(std::min(t * 4, 1.f)), faded = ease::InQuad(t);
      const Vector3 at = what.place + Vector3{0, what.rise * t, 0};
      if (picture.camera.Sees(at, what.size * 2))
        picture.AddNumber(at, what.number, what.size * grown, what.colour, 1 - faded * faded);
    }
  }
};

const PerGame<Ref<JumpingNumbers>> numbers;

}  // namespace

void WorldText::Draw(Picture& picture) const {
  const Place place = object().DrawnPlace();
  const Vector3 at = place.position + Vector3{0, lift, 0};
  if (text.isEmpty() || !picture.camera.Sees(at, size * 8)) return;
  AddSign(picture, at, SignSheet::Text(text), size * place.scale.y, colour, opacity);
}

void WorldBar::Draw(Picture& picture) const {
  const Vector3 at = object().DrawnPlace().position + Vector3{0, lift, 0};
  if (picture.camera.Sees(at, width)) picture.AddBar(at, width, share, colour);
}

void WorldIcon::Draw(Picture& picture) const {
  const Vector3 at = object().DrawnPlace().position + Vector3{0, lift, 0} + picture.camera.Right() * shift;
  if (picture.camera.Sees(at, size)) AddSign(picture, at, SignSheet::Icon(file), size, colour, opacity);
}

void Show(const JumpingNumber& number) {
  if (!*numbers) *numbers = GameObject::Create("numbers")->Add<JumpingNumbers>();
  (*numbers)->all.push_back({number, Game::Current().time.now});
}

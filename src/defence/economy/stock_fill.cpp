#include "stock_fill.h"

#include <cmath>

#include "build_cost.h"
#include "game.h"
#include "sign_sheet.h"

namespace {

constexpr float levelSpeed = .35f;  // shares a second
constexpr int mostDue = 3;
constexpr double dropGap = .16;                 // s
constexpr float dropHeight = .9f, gravity = 9;  // m, m/s²

double FallSeconds() { return std::sqrt(2 * dropHeight / gravity); }

const Figure& PieceOf(int vat) {
  static const Figure *const yolk = &FigureNamed("Yolk drop"), *const scrap = &FigureNamed("Scrap drop");
  return vat == int(RunResource::Yema) ? *yolk : *scrap;
}

}  // namespace

void StockFill::Show(RunResource resource, const ProducerStock& stock) {
  Vat& vat = vats[std::size_t(resource)];
  const int stored = stock.Stored();
  vat.wanted = stock.Fill();
  if (!vat.isThere) vat.level = vat.wanted, vat.stored = stored;
  vat.isThere = true;
  vat.due = std::min(mostDue, vat.due + std::max(0, stored - vat.stored));
  vat.stored = stored;
  vat.calls = stored > 0 && (stock.IsFull() || look->health <= 0);
}

void StockFill::Update() {
  for (int i = 0; i < resources; ++i) {
    Vat& vat = vats[std::size_t(i)];
    const float step = levelSpeed * match().delta;
    vat.level += std::clamp(vat.wanted - vat.level, -step, step);
    if (vat.due > 0 && match().now >= vat.nextDrop) Drop(i);
  }
  std::erase_if(falling, [&](const Falling& one) {
    const bool isIn = match().now - one.begun >= FallSeconds();
    if (isIn) look->Gulp();
    return isIn;
  });
  const auto& [yolk, scrap] = vats;
  look->yolk = yolk.isThere ? yolk.level : -1;
  look->scrap = scrap.isThere ? scrap.level : -1;
}

void StockFill::Drop(int vat) {
  --vats[std::size_t(vat)].due;
  vats[std::size_t(vat)].nextDrop = match().now + dropGap;
  if (look->health > 0) falling.push_back({vat, match().now, game().random.InDisc() * .08f});
}

void StockFill::Draw(Picture& picture) const {
  const Place place = object().DrawnPlace();
  if (!picture.camera.Sees(place.position, 3)) return;
  for (const Falling& one : falling) {
    const float age = float(match().now - one.begun);
    const Vector3 mouth = look->VatPlace(one.vat == int(RunResource::Chatarra)) + Vector3{0, .6f, 0};
    const Vector3 at = place.Outward(mouth + one.aside) + Vector3{0, dropHeight - gravity / 2 * age * age, 0};
    picture.Add(PieceOf(one.vat), {.place = {at, Rotation::Yaw(age * 7), {.7f, .7f, .7f}}, .castsShadow = false});
  }
  const bool both = vats[0].calls && vats[1].calls;
  float aside = both ? -.5f : 0;
  for (int i = 0; i < resources; ++i) {
    if (!vats[std::size_t(i)].calls) continue;
    const float hop = std::abs(std::sin(float(time().now) * 3.5f)) * .18f;
    const Vector3 above = place.position + Vector3{aside, look->figure->height + .6f + hop, 0};
    picture.AddImage(picture.onTop, sprites::Disc, above, .92f, 0x2B2D55);
    picture.AddImage(picture.onTop, sprites::Disc, above, .8f, 0xFFF1D6);
    const SignSheet::Sign sign =
        SignSheet::Icon(i == int(RunResource::Yema) ? ":/art/icon/yolk.png" : ":/art/icon/scrap.png");
    picture.signs.push_back({above, .62f * sign.aspect, .62f, 0, 0, sign.part});
    aside += 1;
  }
}

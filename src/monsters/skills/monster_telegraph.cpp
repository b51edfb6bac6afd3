#include "monster_telegraph.h"

#include <algorithm>

#include "game.h"

namespace {

constexpr float shortest = .01f;                           // s
constexpr float smallestDisc = .05f, smallestReach = .1f;  // m
constexpr float narrowest = 10;                            // degrees
constexpr float EdgeWidth = .12f;                          // m
constexpr float BackAlpha = .2f, FillAlpha = .38f, EdgeAlpha = .95f, FlashAlpha = .75f;
constexpr float flashWhite = .45f;

// The fill lies upon the background.
constexpr float OnBack(float alpha) { return alpha + BackAlpha * (1 - alpha); }

const Template telegraph("Telegraph", [](GameObject& object) { object.Add<MonsterTelegraph>(); });
const PerGame<Pool> pool;

}  // namespace

void MonsterTelegraph::Circle(Vector3 center, float radius, float duration, Colour color) {
  if (radius > smallestDisc) Show(MarkShape::Disc(radius), center, {}, duration, color);
}

void MonsterTelegraph::Line(Vector3 origin, Vector3 dir, float length, float width, float duration, Colour color) {
  if (length > smallestReach)
    Show(MarkShape::Lane(length, std::max(width, EdgeWidth)), origin, dir, duration, color);
}

void MonsterTelegraph::Cone(Vector3 origin, Vector3 dir, float radius, float angle, float duration, Colour color) {
  if (radius > smallestReach)
    Show(MarkShape::Cone(radius, std::clamp(angle, narrowest, 360.f)), origin, dir, duration, color);
}

void MonsterTelegraph::Show(const MarkShape& shape, Vector3 place, Vector3 dir, float duration, Colour color) {
  if (!(duration > shortest)) return;
  const auto mark = pool->Take(telegraph, place, Rotation::Towards(dir))->Find<MonsterTelegraph>();
  mark->shape = shape;
  mark->colour = mark->plainColour = color;
  mark->border = EdgeWidth;
  mark->opacity = EdgeAlpha;
  mark->inside = BackAlpha / EdgeAlpha;
  mark->fill = OnBack(FillAlpha) / EdgeAlpha;
  mark->filled = 0;
  mark->duration = duration;
  mark->elapsed = 0;
}

void MonsterTelegraph::Update() {
  elapsed += match().delta;
  const float part = std::min(elapsed / duration, 1.f);
  filled = part * part * (3 - 2 * part);
  if (elapsed < duration) return;
  colour = plainColour.Mixed(0xFFFFFF, flashWhite);
  opacity = 1;
  fill = OnBack(FlashAlpha);
  if (elapsed >= duration + FlashTime) pool->Release(object());
}

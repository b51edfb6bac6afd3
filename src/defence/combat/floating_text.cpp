#include "floating_text.h"

#include "game.h"

void FloatingText::Show(const QString& text, Vector3 place, Colour colour) {
  const auto shown = GameObject::Create("floating text", place)->Add<FloatingText>();
  shown->text = text;
  shown->colour = colour;
  shown->size = .55f;
}

void FloatingText::Update() {
  constexpr float rise = 1.2f;  // m/s
  age += time().delta;
  object().local.position.y += rise * time().delta;
  opacity = std::max(1 - age / Lifetime, 0.f);
  if (age >= Lifetime) Destroy(object());
}

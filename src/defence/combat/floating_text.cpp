#include "floating_text.h"

#include "game.h"

void FloatingText::Show(const QString& text, Vector3 position, Color color) {
  const auto shown = GameObject::Create("floating text", position)->Add<FloatingText>();
  shown->text = text;
  shown->color = color;
  shown->size = .55f;
}

void FloatingText::Update() {
  constexpr float riseSpeed = 1.2f;  // m/s
  age += time().delta;
  object().local.position.y += riseSpeed * time().delta;
  opacity = std::max(1 - age / Lifetime, 0.f);
  if (age >= Lifetime) Destroy(object());
}

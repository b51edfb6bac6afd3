#include "damage_window.h"

void DamageWindow::OnEnable() {
  elapsed = 0;
  SetOpen(true);
}

void DamageWindow::Update() {
  elapsed += gameplay().delta;
  if (isOpen && elapsed >= activeSeconds) SetOpen(false);
}

void DamageWindow::SetOpen(bool open) {
  isOpen = open;
  for (const Ref<Collider>& collider : colliders)
    if (collider) collider->SetEnabled(open);
}

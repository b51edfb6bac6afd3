// Small icons above each monster tell what it suffers: fire, poison, and a stun or else a slow.
#pragma once
#include <vector>

#include "drawable.h"

class MonsterEntity;

class EnemyStatusIcons : public Drawable {
 public:
  static constexpr float size = .55f, gap = .05f;  // m

  static std::vector<const char*> Of(const MonsterEntity& monster);  // their pictures, from left to right

  void Draw(Picture& picture) const override;
};

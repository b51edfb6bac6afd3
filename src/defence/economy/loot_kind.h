// How loot of a defence looks and sounds.
#pragma once
#include "catalogue.h"
#include "drop_roller.h"

struct LootKind {
  const Figure* figure;
  float size;
  Colour colour;  // of the number that jumps up
  const char* effect;
  const char* sound;
  float pitch = 1;

  static const LootKind& Of(DropKind kind);
};

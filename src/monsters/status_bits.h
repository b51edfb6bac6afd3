// What a monster suffers at the moment, as all peers know it: a bit for each kind.
#pragma once
#include "status_effect.h"

using StatusBits = std::uint8_t;

constexpr StatusBits BitOf(StatusEffectKind kind) { return StatusBits(1 << int(kind)); }

constexpr StatusBits poisonBit = BitOf(StatusEffectKind::Dot) << 1;  // beside that one: it is no fire

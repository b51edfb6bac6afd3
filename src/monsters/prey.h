// The heroes and their summons, as monsters see them. Hundreds ask in each frame, so they are looked up only once.
#pragma once
#include <span>

#include "game_object.h"

class CharacterEntity;
class ISummonTarget;

struct Prey {
  Ref<GameObject> object;
  Ref<CharacterEntity> hero;  // one of these two
  Ref<ISummonTarget> summon;
  float radius = 0;      // m
  bool attracts = true;  // if not, it is only bitten when it is in the way

  static std::span<const Prey> All();  // the heroes first
};

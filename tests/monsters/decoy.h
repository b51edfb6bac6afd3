// An ally of the heroes that only stands there and counts what it suffers.
#pragma once
#include "component.h"
#include "summon_target.h"

struct Decoy : Component, ISummonTarget {
  int TeamId() const override { return 0; }
  bool IsAlive() const override { return isAlive; }
  bool AttractsMonsters() const override { return attracts; }
  float ApplyDamageFromHit(const Ref<GameObject>&, std::uint64_t, float amount, bool) override {
    return suffered += amount;
  }

  bool isAlive = true, attracts = true;
  float suffered = 0;
};

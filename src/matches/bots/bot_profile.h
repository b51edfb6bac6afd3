// What sort of fighter a bot is, and where that makes him go when he has a foe before him.
#pragma once
#include "vector.h"

enum class BotArchetype { Balanced, Aggressive, Defensive };

struct ProfileTuning {
  float RangeMultiplier = 1,
        KiteMultiplier = 1;  // of the distance that he likes, and of that at which he backs off
  float StrafeMultiplier = 1;
  float SkillAggression = .72f;     // 0 … 1: how readily he casts
  float RetreatHpThreshold = .35f;  // share of his health
  float ChaseWeight = 1, RetreatWeight = 1;
};

ProfileTuning GetProfile(BotArchetype archetype);

struct Stance {
  ProfileTuning profile;
  float range = 5;         // m at which he would fight
  float kiteFactor = .7f;  // share of it below which he backs off
  float reach = 0;         // m of his blows; 0: he shoots
  float strafe = .6f;      // how far he steps aside, against a step ahead
  int side = 1;            // or -1: to which side

  float DesiredRange() const;
  float KiteDistance() const;
  // Of length 1, or none: he stands.
  Vector3 DesiredMove(Vector3 toTarget, float healthShare) const;
};

// What a skill or a perk does at one of its levels in the hands of a hero with these stats, in the numbers that a
// player can see in the fight: what cards compare. Levels are counted from 1.
#pragma once
#include "skill_data.h"

// 0: it has no such thing.
struct Strength {
  float damage = 0;   // of a hit that isn't critical, before elements have their say
  int shots = 0;      // of one use
  int jumps = 0;      // of a shot, from one foe to the next
  float radius = 0;   // m, of a shot or of what it explodes in
  float range = 0;    // m that a shot flies
  float seconds = 0;  // that it lasts, if it doesn't fly
  float leech = 0;    // health that a hit gives back
  float pace = 0;     // uses a second, of what fires by itself

  // Of an ally.
  int healing = 0;  // of a pulse
  int blasts = 0;   // until he is spent
  int health = 0;
};

Strength StrengthOf(const SkillPerkData& perk, int level, const CharacterStats& hero);
Strength StrengthOf(const SkillData& skill, int level, const CharacterStats& hero);

// At its last level a perk may fire in another way.
inline bool IsEvolved(const SkillPerkData& perk, int level) {
  return level == perk.maxLevel && perk.evolveChanges;
}
int ShotsOf(const SkillPerkData& perk, int level);

// An ally grows by shares of what he is at first, and may become another one.
inline float GrowthAt(float percentPerLevel, int level) { return 1 + percentPerLevel / 100 * float(level - 1); }
Asset<SummonData> VariantAt(Asset<SummonData> ally, int level);

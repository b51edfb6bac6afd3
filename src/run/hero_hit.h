// A blow or a shot of a hero, as his stats are when it is dealt.
#pragma once
#include "hit_target.h"
#include "skill_data.h"

class CharacterEntity;

struct HeroHit {
  Ref<CharacterEntity> hero;
  Asset<SkillData> skill;
  SkillLevel level;

  void Deal(const Ref<HitTarget>& target) const;
};

// Flies straight on and hits what it meets first, or all on its way.
class HeroShot : public Component {
 public:
  static void Fly(const HeroHit& hit, Vector3 from, Vector3 direction);

  void Update() override;

 private:
  HeroHit hit;
  Vector3 direction;
  double end = 0;  // s of the match
  std::vector<Ref<HitTarget>> struck;
};

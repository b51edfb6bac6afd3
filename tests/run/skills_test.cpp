// Each skill and each perk of the game is used once at scarecrows, and does what its data says.
#include <set>

#include "damage_test.h"
#include "orbit_manager.h"
#include "shot_data.h"

namespace {

constexpr int level = 0;

// What a hit of such data leaves behind.
void ExpectEffects(const auto& data, const Scarecrow& target) {
  const auto expect = [&](bool wanted, StatusEffectKind kind, float amount, float duration) {
    const StatusEffect* const effect = target.Effect(kind);
    ASSERT_EQ(effect != nullptr, wanted) << "effect " << int(kind);
    if (!wanted) return;
    EXPECT_FLOAT_EQ(effect->amount, amount);
    EXPECT_FLOAT_EQ(effect->duration, duration);
  };
  expect(data.applySlow, StatusEffectKind::Slow, data.slowPercent, data.slowDuration);
  expect(data.applyKnockback, StatusEffectKind::Knockback, data.knockbackDistance, data.knockbackDuration);
  expect(data.applyStun, StatusEffectKind::Stun, 0, data.stunDuration);
  expect(data.applyDOT, StatusEffectKind::Dot, float(int(data.dotAmount)), data.dotDuration);
}

// How far away a target can be so that the skill still has to hurt it.
float ReachOf(const SkillData& skill) {
  if (skill.isOrbital) return skill.orbitalDistance;
  if (skill.isMelee) return .8f;
  if (skill.IsLeap() || skill.IsTargetedLaunch()) return skill.TargetRange();
  if (skill.isBoomerangSkill) return skill.maxDistance - .5f;
  return skill.skillLevels[level].speed * skill.skillLevels[level].lifeTime - .5f;
}

int ShotsOf(const SkillData& skill) {
  const int scattered = skill.IsTargetedLaunch() ? skill.ScatterCountFor(false) : 0;
  const int shots = scattered > 0 ? scattered : skill.isMultiShot ? skill.shots : 1;
  return (skill.damageEntityPrefab ? shots : 0) + (skill.explodeOnDestroy ? shots : 0);
}

}  // namespace

class SkillsTest : public DamageTest {
 protected:
  SkillsTest() {
    launchPlace->SetParent(hero->object());
    launchPlace->local.position = hand;
  }
  void Use(const Asset<SkillData>& skill) const {
    LaunchDamage({.skill = skill,
                  .attackTransform = launchPlace,
                  .direction = {0, 0, 1},
                  .attacker = hero,
                  .levelIndex = level});
  }

  // How many damage objects there are in that time.
  int CountShots(float seconds) {
    std::set<std::uint64_t> seen;
    for (float time = 0; time < seconds; time += .02f) {
      Play(.02);
      for (const auto& shot : Shots()) seen.insert(shot->HitId);
    }
    return int(seen.size());
  }

  const Ref<GameObject> launchPlace = GameObject::Create("hand");
};

TEST_F(SkillsTest, EachSkillDoesWhatItsDataSays) {
  for (const Asset<SkillData>& skill : GameInstance::Singleton->allSkillData) {
    if (skill->summonData) continue;
    SCOPED_TRACE(skill.name().toStdString());
    hero->characterControllerComponent->Teleport({}, true);
    const float reach = ReachOf(*skill);
    const auto target = Scarecrow::At({0, 0, reach}), behind = Scarecrow::At({0, 0, reach + 9});
    Use(skill);
    EXPECT_EQ(CountShots(skill->skillLevels[level].lifeTime + 2), ShotsOf(*skill));
    ASSERT_FALSE(target->hits.empty());
    EXPECT_FLOAT_EQ(target->hits[0], skill->skillLevels[level].baseDamage +
                                         skill->skillLevels[level].attackerDamageRate * hero->GetCurrentDamage());
    if (skill->destroyOnFirstHit) EXPECT_EQ(target->hits.size(), 1u);
    EXPECT_TRUE(behind->hits.empty()) << "it reaches too far";
    ExpectEffects(*skill, *target);
    EXPECT_TRUE(Shots().empty()) << "it doesn't end";
    Destroy(target->object());
    Destroy(behind->object());
    run->ActiveMonstersList.clear();
    Play(.02);
  }
}

// When a bot uses which skill, and where to. He goes by what a skill does, and knows none by name.
#include "aim.h"
#include "bot.h"

namespace {

constexpr double thumbsWay = .9;  // s from one skill to the next
constexpr double aiming = .35;    // s for which a skill takes his eyes off all else
constexpr float aimError = .7f;   // m
constexpr float pressing = 2.2f;  // m: who is nearer has him nearly
constexpr float lump = 2.5f;      // m round a monster in which others are hit with it
constexpr int bigCounts = 5;      // as so many small ones
constexpr int worthASkill = 3;    // monsters
constexpr float wounded = .65f;   // share of his health

bool Heals(const SkillData& skill) {
  return skill.receiveHeal || (skill.summonData && skill.summonData->action == SummonAction::HealAura);
}
bool Dashes(const SkillData& skill) {
  return skill.isDash || skill.advancedDashSettings.enableAdvancedDash || skill.IsLeap();
}

int Around(Vector3 place, float radius, const Sight& sight) {
  int count = 0;
  for (const Sight::Monster& monster : sight.monsters)
    if (FlatDistance(monster.place, place) < radius + monster.radius / 2) count += monster.isBig ? bigCounts : 1;
  return count;
}

// Where monsters stand thickest within a range, if that is worth a skill.
std::optional<Vector3> Thickest(Vector3 from, float range, const Sight& sight) {
  std::optional<Vector3> best;
  int most = worthASkill - 1;
  for (const Sight::Monster& monster : sight.monsters) {
    if (FlatDistance(monster.place, from) > range) continue;
    const int count = Around(monster.place, lump, sight) + (monster.isBoss ? bigCounts : 0);
    if (count > most) best = monster.place;
    most = std::max(most, count);
  }
  return best;
}

}  // namespace

// He thinks of one at a time. Once he wants one that he lacks the energy for, he saves up, unless it is to get
// away.
void Bot::UseSkills(CharacterEntity& hero, const Sight& sight) {
  if (sight.moment < nextSkill) return;
  int index = dice.Range(0, int(hero.characterData->skills.size()) - 1);
  const bool rescues = Heals(*hero.GetSkillData(index)) || Dashes(*hero.GetSkillData(index));
  if (savesFor && !rescues) index = *std::exchange(savesFor, {});
  if (hero.GetSkillCooldownRemaining(index) > 0) return;
  const std::optional<Vector3> target = AimOf(hero, index, sight);
  if (!target) return;
  if (!hero.IsAimValid(index)) return void(savesFor = index);
  if (!hero.UseSkill(index, hero.WorldPointToAimInput(*target + dice.InDisc() * aimError, index))) return;
  nextSkill = sight.moment + thumbsWay;
  nextLook = std::max(nextLook, sight.moment + aiming);
}

// A point on the ground. None: this isn't the moment.
std::optional<Vector3> Bot::AimOf(const CharacterEntity& hero, int index, const Sight& sight) const {
  constexpr float leap = 6, usualRange = 6, ownRing = 3.5f;  // m
  const SkillData& skill = *hero.GetSkillData(index);
  const Vector3 place = hero.object().Position();
  const auto when = [](bool isTime, Vector3 target) { return isTime ? std::optional(target) : std::nullopt; };

  if (Heals(skill)) return when(hero.GetCurrentHP() < wounded * hero.GetMaxHP(), place + way);
  if (Dashes(skill)) {
    const bool isPressed = Around(place, pressing, sight) >= worthASkill && HasDirection(way);
    return when(isPressed, place + way * (skill.isReverseDash ? -leap : leap));
  }
  if (skill.isMelee || skill.isOrbital || skill.angle >= 360) return Thickest(place, ownRing, sight);
  return Thickest(place, skill.UsesAimedPoint() ? skill.TargetRange() : usualRange, sight);
}

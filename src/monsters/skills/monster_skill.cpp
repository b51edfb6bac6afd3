#include "monster_skill.h"

#include <algorithm>

#include "html_colour.h"

namespace {

constexpr float shortestLife = .1f;                                        // s
constexpr float shortestWay = .5f;                                         // m
constexpr float lowestSpeed = .5f;                                         // m/s
constexpr float trapTime = .2f, lastStrikeTime = .3f, lastShotTime = .1f;  // s

float Gaps(int count, float seconds) { return float(std::max(count, 1) - 1) * std::max(seconds, 0.f); }

}  // namespace

float MonsterSkill::StandingTime() const { return WarningTime() + std::max(delayToMove, 0.f); }
float MonsterSkill::WindUpTime() const { return StandingTime() + std::max(delayToLaunch, 0.f); }

float MonsterSkill::ActiveTime() const {
  if (isDash) return std::max(dashDuration, 0.f);
  if (isTrapSkill) return trapTime;
  if (isGroundStrike) return Gaps(strikeCount, strikeInterval) + lastStrikeTime;
  if (!UsesWaves()) return Gaps(VolleySize(), delayBetweenShots) + lastShotTime;
  float once = 0;
  for (const ShotWave& wave : shotWaves)
    once += Gaps(wave.shotCount, wave.delayBetweenShots) + std::max(wave.delayBeforeNextWave, 0.f);
  return once * float(std::max(waveRepeat, 1));
}

float MonsterSkill::TravelTime(float distance) const {
  if (isGroundStrike) return WindUpTime();
  if (isDash) return StandingTime() + distance / std::max(dashSpeed, lowestSpeed);
  return WindUpTime() + distance / std::max(launchSpeed, lowestSpeed);
}

int MonsterSkill::VolleySize() const { return isOrbital || isMultiShot ? std::max(shots, 1) : 1; }
float MonsterSkill::ShotLife() const { return std::max(lifeTime, shortestLife); }
float MonsterSkill::ProjectileRange() const { return std::max(launchSpeed * ShotLife(), shortestWay); }
float MonsterSkill::DashLength() const { return std::max(dashSpeed * dashDuration, shortestWay); }

Colour MonsterSkill::WarningColour() const {
  const HtmlColour colour = HtmlColour::FromText(telegraphColor).value();
  return {colour.red / 255.f, colour.green / 255.f, colour.blue / 255.f};
}

QString MonsterSkill::Fault() const {
  if (!HtmlColour::FromText(telegraphColor)) return "'" + telegraphColor + "' is no colour";
  if (maxDistance > 0 && minDistance > maxDistance) return "its minDistance is beyond its maxDistance";
  return {};
}

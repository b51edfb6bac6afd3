#include "monster_skill.h"

#include <algorithm>

#include "design_data.h"
#include "effect_data.h"
#include "html_color.h"
#include "monster_hazard_data.h"

namespace {

constexpr float shortestLife = .1f;                                        // s
constexpr float minShotRange = .5f;                                        // m
constexpr float lowestSpeed = .5f;                                         // m/s
constexpr float trapTime = .2f, lastStrikeTime = .3f, lastShotTime = .1f;  // s

float Gaps(int count, float seconds) { return float(std::max(count, 1) - 1) * std::max(seconds, 0.f); }

template <class Hazard> bool IsShipped(const PrefabName& prefabName) {
  const QList<Asset<Hazard>> all = ShippedHazards().All<Hazard>();
  return std::any_of(all.begin(), all.end(), [&](const auto& hazard) { return hazard.name() == prefabName.name; });
}

}  // namespace

float MonsterSkill::WindUpStandingTime() const { return WarningTime() + std::max(delayToMove, 0.f); }
float MonsterSkill::WindUpTime() const { return WindUpStandingTime() + std::max(delayToLaunch, 0.f); }

float MonsterSkill::ActiveTime() const {
  if (isDash) return std::max(dashDuration, 0.f);
  if (isTrapSkill) return trapTime;
  if (isGroundStrike) return Gaps(strikeCount, strikeInterval) + lastStrikeTime;
  if (!UsesWaves()) return Gaps(ShotCountIgnoringWaves(), delayBetweenShots) + lastShotTime;
  float once = 0;
  for (const ShotWave& wave : shotWaves)
    once += Gaps(wave.shotCount, wave.delayBetweenShots) + std::max(wave.delayBeforeNextWave, 0.f);
  return once * float(std::max(waveRepeat, 1));
}

float MonsterSkill::TravelTime(float distance) const {
  if (isGroundStrike) return WindUpTime();
  if (isDash) return WindUpStandingTime() + distance / std::max(dashSpeed, lowestSpeed);
  return WindUpTime() + distance / std::max(launchSpeed, lowestSpeed);
}

int MonsterSkill::GroundStrikeCount() const { return std::max(strikeCount, 1); }
int MonsterSkill::ShotCountIgnoringWaves() const { return isOrbital || isMultiShot ? std::max(shots, 1) : 1; }
int MonsterSkill::ShotOrGroundStrikeCount() const {
  if (isGroundStrike) return GroundStrikeCount();
  if (!UsesWaves()) return ShotCountIgnoringWaves();
  int once = 0;
  for (const ShotWave& wave : shotWaves) once += std::max(wave.shotCount, 1);
  return once * std::max(waveRepeat, 1);
}
float MonsterSkill::ShotLife() const { return std::max(lifeTime, shortestLife); }
float MonsterSkill::ProjectileRange() const { return std::max(launchSpeed * ShotLife(), minShotRange); }
float MonsterSkill::DashLength() const { return std::max(dashSpeed * dashDuration, minShotRange); }

QString MonsterSkill::Fault() const {
  if (!HtmlColor::FromText(telegraphColor)) return "'" + telegraphColor + "' isn't a color";
  if (maxDistance > 0 && minDistance > maxDistance) return "its minDistance is beyond its maxDistance";
  for (const EffectName& effect : {spawnEffect, strikeEffect, HitEffect, wallCrashEffect})
    if (effect && !EffectNames().contains(effect.name)) return "there is no effect " + effect.name;
  if (damagePrefab && !IsShipped<MonsterShotData>(damagePrefab)) return "there is no shot " + damagePrefab.name;
  if (trapPrefab && !IsShipped<MonsterTrapData>(trapPrefab)) return "there is no trap " + trapPrefab.name;
  return {};
}

#include "hero_effects.h"

#include "audio_manager.h"
#include "character_entity.h"
#include "game_effects_manager.h"
#include "ribbons.h"

namespace {

constexpr float stride = 1.3f;           // m
constexpr float effectScale = 1.2f;      // heroes are larger than the characters that these effects were made for
constexpr float minShownDamage = .02f;   // fraction of full health
constexpr float minShownHealing = .08f;  // fraction of full health

}  // namespace

void HeroEffects::Awake() {
  hero = object().Find<CharacterEntity>();
  const Ref<GameObject> trailParent = GameObject::Create("dash trail", {0, .6f, 0});
  trailParent->SetParent(object());
  dashTrail = trailParent->Add<Trail>();
  dashTrail->width = 1.1f;
  dashTrail->seconds = .25f;
}

void HeroEffects::LateUpdate() {
  dashTrail->opacity = hero->characterControllerComponent->IsDashing() ? .8f : 0;
  State now{hero->GetCurrentLevel(), hero->GetCurrentHP(), hero->GetCurrentShield(), hero->IsDead(),
            lastState.lastFootstep};
  const Vector3 position = object().Position();
  const bool walks = hero->IsMoving() && !hero->IsLeaping();
  if (!walks) now.lastFootstep = position;
  if (walks && FlatDistance(position, now.lastFootstep) > stride) {
    now.lastFootstep = position;
    ShowEffect("footstep");
  }
  if (lastState.level > 0) ShowChanges(now, hero->GetMaxHP());
  lastState = now;
  ShowEffectWhile(stars, "stunned", hero->IsStunned() && !now.isDead);
  ShowEffectWhile(bubble, "shielded", now.shield > 0 && !now.isDead);
}

void HeroEffects::ShowChanges(const State& now, float maxHealth) const {
  if (now.isDead && !lastState.isDead) return ShowEffect("hero_death");  // without a sound: `OnDeath` plays it
  if (now.isDead) return;
  if (lastState.isDead) return ShowEffect("revive");
  if (now.level > lastState.level) ShowEffect("level_up");  // without a sound: the card screen has its own
  if (now.health - lastState.health > minShownHealing * maxHealth) ShowEffect("heal");
  if (lastState.health - now.health > minShownDamage * maxHealth) ShowEffect("hero_hurt");
  if (now.shield > 0 && lastState.shield - now.shield > minShownDamage * maxHealth)
    AudioManager::Singleton->PlayAudio("block", "vfx", object().Position());
  if (now.shield > 0 && !(lastState.shield > 0)) ShowEffect("shield_up");
  if (!(now.shield > 0) && lastState.shield > 0) ShowEffect("shield_break");
}

void HeroEffects::ShowEffect(const char* effect) const {
  GameEffectsManager::SpawnEffect({{effect}}, object().Position());
}

void HeroEffects::ShowEffectWhile(Ref<GameObject>& instance, const char* effect, bool isActive) const {
  if (isActive == bool(instance)) return;
  if (isActive) {
    instance = GameEffectsManager::SpawnEffect({{effect}}, object().Position(), {}, object());
    instance->local.scale = {effectScale, effectScale, effectScale};
  } else {
    GameEffectsManager::ReleaseEffect(std::exchange(instance, {}));
  }
}

void HeroEffects::OnDisable() {
  ShowEffectWhile(stars, "stunned", false);
  ShowEffectWhile(bubble, "shielded", false);
}

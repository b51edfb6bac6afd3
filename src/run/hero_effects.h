// Effects and sounds of what happens to a hero, such as steps, damage, healing and stuns.
#pragma once
#include "game_object.h"

class CharacterEntity;
class Trail;

class HeroEffects : public Component {
 public:
  void Awake() override;
  void OnEnable() override { lastState = {}; }
  void LateUpdate() override;
  void OnDisable() override;

 private:
  struct State {
    int level = 0;
    float health = 0, shield = 0;
    bool isDead = false;
    Vector3 lastFootstep;  // position
  };

  void ShowChanges(const State& now, float maxHealth) const;
  void ShowEffect(const char* effect) const;
  void ShowEffectWhile(Ref<GameObject>& instance, const char* effect, bool isActive) const;

  Ref<CharacterEntity> hero;
  Ref<Trail> dashTrail;
  State lastState;  // in the last frame; level 0: none yet
  Ref<GameObject> stars, bubble;
};

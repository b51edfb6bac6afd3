// All that is seen and heard of a monster: how its figure moves, what it suffers, its health bar, its end. It
// decides nothing, and every peer has its own. The figure hangs on the monster's object: it hovers, gives way to
// hits and swings round, while the monster stays where it is and has turned at once.
#pragma once
#include <array>

#include "monster_data.h"
#include "run_events.h"
#include "status_bits.h"

class CharacterAnimationFSM;
class GroundMark;
class Model;
class MonsterEntity;
class MonsterHealthBar;
class MonsterMovementComponent;
class MonsterPaint;

class MonsterLook : public Component, public ICharacterAnimationContext {
 public:
  enum class Sign { Slowed, Stunned, Burning, Poisoned, Enraged, Vulnerable, count };  // effects that stay on it

  // By its template.
  Asset<MonsterData> data;
  Ref<Model> model;
  Ref<Animator> animator;
  Ref<GroundMark> targetIndicator;  // shown while this player's hero aims at it
  Ref<MonsterHealthBar> bar;        // none: the screen shows its health
  Ref<MonsterPaint> paint;

  void Hatch();
  void PlayAttack();
  void PlaySkill(int index);  // nothing if it has no such clip
  void Flinch();
  void Fall();

  void ShowHit(int amount, bool critical) const;
  void ShowHealth(float share);
  void ShowStatus(StatusBits next);
  void Wear(Sign sign, bool on);
  bool Wears(Sign sign) const { return bool(signs[int(sign)]); }

  Vector3 Head() const;

  Ref<Animator> GetAnimator() const override { return animator; }
  const DirectionalAnimSet& IdleSet() const override { return data->idleSet; }
  const DirectionalAnimSet& MoveSet() const override { return data->moveSet; }
  const SkillAnimData& Attack() const override { return data->attack; }
  const AnimClipData& ReceiveDamage() const override { return data->receiveDamage; }
  const AnimClipData& Death() const override { return data->death; }
  const AnimClipData& Showcase() const override { return data->showcaseAnim; }
  const AnimClipData& Victory() const override { return data->victoryAnim; }
  bool TryGetSkill(int index, SkillAnimData& found) const override;

  void Awake() override;
  void OnEnable() override;
  void LateUpdate() override;
  void OnDisable() override;

 private:
  void OnEnemyTargeted(const EnemyTargetEvent& event);
  EffectName EffectOf(Sign sign) const;
  void ShowEffect(const EffectName& name) const;
  void Clear();
  bool Shows(StatusEffectKind kind) const { return status & BitOf(kind); }
  void SwingRound();
  void Stride();
  void Hover();

  Ref<MonsterEntity> monster;
  Ref<MonsterMovementComponent> movement;
  Ref<CharacterAnimationFSM> fsm;  // none: its data wants none
  bool isAlive = false;
  bool isPosing = false;  // it hatches or reels, which its state machine knows nothing of
  StatusBits status = 0;
  double hatchedAt = 0;  // s of the match
  Rotation facing;       // of the figure, in the world
  std::array<Ref<GameObject>, int(Sign::count)> signs;
};

// How a character moves: its clips, as data, and who has them.
#pragma once
#include <array>
#include <memory>
#include <optional>

#include "animator.h"

struct AnimClipData {
  const Clip* clip = nullptr;
  float speed = 1;
  float transition = .1f;  // s of cross-fade
};

struct SkillAnimData {
  const Clip* clip = nullptr;
  bool useAvatarMask = false;    // meant for the upper body, while the legs run on
  std::optional<PartMask> mask;  // else the character's own
  float speed = 1;
  float transition = .1f;  // s of cross-fade
};

struct DirectionalAnimSet {
  AnimClipData forward, forwardRight, right, backRight, back, backLeft, left, forwardLeft;
};

// What a caller wants, whatever the data says.
enum class SkillAnimationMaskMode { UseModelSetting, ForceFullBody, ForceUpperBody };

// Heroes' models, monsters, summons and minions.
class ICharacterAnimationContext {
 public:
  virtual ~ICharacterAnimationContext() = default;
  virtual Ref<Animator> GetAnimator() const = 0;
  virtual const DirectionalAnimSet& IdleSet() const = 0;
  virtual const DirectionalAnimSet& MoveSet() const = 0;
  virtual const SkillAnimData& Attack() const = 0;
  virtual const AnimClipData& ReceiveDamage() const = 0;
  virtual const AnimClipData& Death() const = 0;
  virtual const AnimClipData& Showcase() const = 0;
  virtual const AnimClipData& Victory() const = 0;
  virtual bool TryGetSkill(int index, SkillAnimData& data) const = 0;

  virtual bool NeedsAnimator() const { return false; }  // without one it isn't animated at all
};

// A character is alive as long as the nearest of these says so, on its object or above it.
class Mortal {
 public:
  virtual ~Mortal() = default;
  virtual bool IsAlive() const = 0;
};

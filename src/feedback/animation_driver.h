// What plays a character's states: its animator, with at most one clip for the upper body laid over them.
#pragma once
#include "character_animation.h"

class IAnimationDriver {
 public:
  virtual ~IAnimationDriver() = default;
  virtual void CrossFade(std::string_view state, float transition, int layer) = 0;
  virtual void SetFloat(std::string_view param, float value, float dampTime, float deltaTime) = 0;
  virtual void SetSpeed(float speed) = 0;      // 0 or less: 1
  virtual void SetTimeScale(float scale) = 0;  // a factor on top, for hits that hold the time
  virtual bool PlayMasked(std::string_view state, const SkillAnimData& data) = 0;  // false: it can't
  virtual void StopMasked(float fadeOut) = 0;
};

// A character that brings its own.
class IAnimationDriverProvider {
 public:
  virtual ~IAnimationDriverProvider() = default;
  virtual std::shared_ptr<IAnimationDriver> Driver() = 0;
};

// Keeps a layer of the controller for the upper body: it plays that layer's own clips, and appears and goes at
// once.
class AnimatorAnimationDriver : public IAnimationDriver {
 public:
  AnimatorAnimationDriver(const Ref<Animator>& animator, int maskedLayer)
      : animator(animator), maskedLayer(maskedLayer) {}

  void CrossFade(std::string_view state, float transition, int layer) override;
  void SetFloat(std::string_view param, float value, float dampTime, float deltaTime) override;
  void SetSpeed(float next) override;
  void SetTimeScale(float scale) override;
  bool PlayMasked(std::string_view state, const SkillAnimData& data) override;
  void StopMasked(float fadeOut) override;

 private:
  bool HasMaskedLayer() const;
  void Apply();

  const Ref<Animator> animator;
  const int maskedLayer;
  float speed = 1, timeScale = 1;
};

// Lays any clip over the controller's states, and fades it in and out.
class PlayableAnimationDriver : public IAnimationDriver {
 public:
  PlayableAnimationDriver(const Ref<Animator>& animator, const AnimatorController& controller,
                          AvatarMask defaultMask, int controllerMaskedLayer);
  ~PlayableAnimationDriver() override { Dispose(); }

  void CrossFade(std::string_view state, float transition, int layer) override;
  void SetFloat(std::string_view param, float value, float dampTime, float deltaTime) override;
  void SetSpeed(float next) override;
  void SetTimeScale(float scale) override;
  bool PlayMasked(std::string_view state, const SkillAnimData& data) override;
  void StopMasked(float fadeOut) override;

  void Tick(float deltaTime);  // in each frame: fades the overlay
  void Dispose();              // plays nothing any more
  void SetDefaultMask(AvatarMask mask) { defaultMask = mask; }
  bool IsValid() const { return !disposed && animator; }
  bool IsMaskedPlaying() const { return IsValid() && animator->overlay; }

 private:
  void Apply();

  const Ref<Animator> animator;
  AvatarMask defaultMask;
  bool disposed = false;
  float speed = 1, timeScale = 1;
  float overlaySpeed = 1, overlayTarget = 0;
  float overlayFadeSpeed = 0;  // of its weight, a second
};

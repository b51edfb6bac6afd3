// Plays the states of a controller on the figure of its object. Time passes in each frame; the pose itself is
// worked out when somebody looks, so what isn't seen costs next to nothing.
#pragma once
#include <optional>

#include "animator_controller.h"
#include "game_object.h"

// Hears what clips tell, such as "Fire" when a blow lands. The nearest one on the object or above it is called.
class AnimationListener {
 public:
  virtual ~AnimationListener() = default;
  virtual void OnAnimationEvent(std::string_view name) = 0;
};

class Animator : public Component {
 public:
  // One more clip laid over everything that the controller plays.
  struct Overlay {
    const Clip* clip;
    PartMask mask = upperBody;
    float speed = 1, weight = 0;
    float seconds = 0;  // played so far
  };

  float speed = 1;            // of all it plays, in game time
  float controllerSpeed = 1;  // of the states, not of the overlay
  std::optional<Overlay> overlay;
  float aim = 0;  // degrees to the right that the head looks; the head of a tower is what shoots

  const AnimatorController* Controller() const { return controller ? &*controller : nullptr; }
  void SetController(const AnimatorController& next);  // begins anew
  void Rebind();                                       // everything as it was at the start

  void CrossFade(std::string_view state, float seconds, int layer = 0);  // nothing happens without such a state
  void Play(std::string_view state, int layer = 0, float progress = 0);  // at once, from a share of its length on
  bool IsPlaying(std::string_view state, int layer = 0) const;           // or fading to it
  void SetTrigger(std::string_view name);
  void SetFloat(std::string_view name, float value);
  void SetFloat(std::string_view name, float value, float damping,
                float delta);  // s: 63 % of the way in `damping`
  float Float(std::string_view name) const;
  void SetLayerWeight(int layer, float weight);  // 1 for the first one, else 0 at the start

  Pose PoseOf(const Figure& figure) const;

  void Awake() override;
  void Update() override;

 private:
  struct Playing {
    int state;
    float seconds = 0;  // played so far
    float share = 1;    // over what played before it
    float fade = 0;     // s that it takes to cover all that
  };
  struct Layer {
    std::vector<Playing> playing;  // the latest last
    float weight = 0;
  };
  struct Told {
    const Clip* clip;
    float from, to;  // s
  };

  void Begin(int layer, const Playing& next);
  void Tell(const Told& told);
  const Clip& MainClip(int layer, const Playing& playing) const;
  Pose Sample(const Playing& playing, const AnimatorController::State& state, const Figure& figure) const;

  std::optional<AnimatorController> controller;
  std::vector<Layer> layers;
  std::vector<float> floats;
  float variety = 0;  // share of a loop that it is ahead: a crowd doesn't march in step
};

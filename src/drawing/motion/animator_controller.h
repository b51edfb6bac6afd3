// What an animator can play: states in layers, what starts them, and the clips that they show. Copies are cheap
// and may show clips of their own:
//   AnimatorController knight = CharacterController();
//   knight.Replace("Attack", &clips::slash);
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "clip.h"

class AnimatorController {
 public:
  struct Slot {
    std::string_view name;  // that others replace it by
    const Clip* clip;
  };

  // The first layer moves the whole figure, further ones lay their parts over it. A layer begins in its first
  // state.
  int AddLayer(PartMask mask = upperBody);
  void AddState(int layer, std::string_view name, Slot slot);
  // Eight ways to go, mixed by the floats "MoveX" (to its right) and "MoveY": forward first, then on to the right.
  void AddBlend(int layer, std::string_view name, const std::array<Slot, 8>& eight);
  void AddFloat(std::string_view name);
  void AddTrigger(std::string_view name, int layer, std::string_view state, float fade);

  void Replace(std::string_view name, const Clip* clip);  // nothing happens without such a name, or without a clip

  int LayerCount() const { return int(plan->layers.size()); }
  bool HasState(std::string_view state, int layer) const { return FindState(state, layer) >= 0; }

 private:
  friend class Animator;
  struct State {
    std::string name;
    std::array<int, 8> ways;  // among the clips
    bool blends;              // else only the first counts
  };
  struct Layer {
    PartMask mask;
    std::vector<State> states;
  };
  struct Trigger {
    std::string name;
    int layer, state;
    float fade;  // s
  };
  struct Plan {
    std::vector<std::string> clipNames, floats;
    std::vector<Layer> layers;
    std::vector<Trigger> triggers;
  };

  int AddSlot(const Slot& slot);
  int FindState(std::string_view state, int layer) const;
  int FindFloat(std::string_view name) const;

  std::shared_ptr<Plan> plan = std::make_shared<Plan>();  // the same in all copies
  std::vector<const Clip*> clips;                         // one for each slot
};

// The states that heroes, monsters and summons share. Layer 0: "Idle_Blend", "Run_Blend", "Attack",
// "ReceiveDamage", "Death", "Showcase", "Victory", "Skill_0" to "Skill_7", "Spawn", "Stun", "Dash", and "Idle_"
// and "Run_" with each way
// ("N", "NE" …). Layer 1, for the upper body: "Attack" and the skills.
const AnimatorController& CharacterController();

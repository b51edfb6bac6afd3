#include "animator_controller.h"

#include <algorithm>
#include <stdexcept>

#include "clips.h"

namespace {

int IndexOf(const auto& all, std::string_view name, auto nameOf) {
  const auto found = std::ranges::find(all, name, nameOf);
  return found != all.end() ? int(found - all.begin()) : -1;
}
int IndexOf(const std::vector<std::string>& all, std::string_view name) {
  return IndexOf(all, name, std::identity());
}

}  // namespace

int AnimatorController::AddLayer(PartMask mask) {
  plan->layers.push_back({mask, {}});
  return LayerCount() - 1;
}

void AnimatorController::AddState(int layer, std::string_view name, Slot slot) {
  plan->layers.at(layer).states.push_back({std::string(name), {AddSlot(slot)}, false});
}

void AnimatorController::AddBlend(int layer, std::string_view name, const std::array<Slot, 8>& eight) {
  std::array<int, 8> ways;
  std::ranges::transform(eight, ways.begin(), [this](const Slot& slot) { return AddSlot(slot); });
  plan->layers.at(layer).states.push_back({std::string(name), ways, true});
}

void AnimatorController::AddFloat(std::string_view name) { plan->floats.emplace_back(name); }

void AnimatorController::AddTrigger(std::string_view name, int layer, std::string_view state, float fade) {
  const int found = FindState(state, layer);
  if (found < 0) throw std::logic_error("no state " + std::string(state));
  plan->triggers.push_back({std::string(name), layer, found, fade});
}

int AnimatorController::AddSlot(const Slot& slot) {
  if (const int known = IndexOf(plan->clipNames, slot.name); known >= 0) return known;
  plan->clipNames.emplace_back(slot.name);
  clips.push_back(slot.clip);
  return int(clips.size()) - 1;
}

void AnimatorController::Replace(std::string_view name, const Clip* clip) {
  const int slot = IndexOf(plan->clipNames, name);
  if (slot >= 0 && clip) clips[slot] = clip;
}

int AnimatorController::FindState(std::string_view state, int layer) const {
  if (layer < 0 || layer >= LayerCount()) return -1;
  return IndexOf(plan->layers[layer].states, state, &State::name);
}

int AnimatorController::FindFloat(std::string_view name) const { return IndexOf(plan->floats, name); }

const AnimatorController& CharacterController() {
  static const AnimatorController controller = [] {
    using Slot = AnimatorController::Slot;
    static constexpr std::array<Slot, 8> idle{{{"Idle_N", &clips::idle},
                                               {"Idle_NE", &clips::idle},
                                               {"Idle_E", &clips::idle},
                                               {"Idle_SE", &clips::idle},
                                               {"Idle_S", &clips::idle},
                                               {"Idle_SW", &clips::idle},
                                               {"Idle_W", &clips::idle},
                                               {"Idle_NW", &clips::idle}}};
    static constexpr std::array<Slot, 8> run{{{"Run_N", &clips::run[0]},
                                              {"Run_NE", &clips::run[1]},
                                              {"Run_E", &clips::run[2]},
                                              {"Run_SE", &clips::run[3]},
                                              {"Run_S", &clips::run[4]},
                                              {"Run_SW", &clips::run[5]},
                                              {"Run_W", &clips::run[6]},
                                              {"Run_NW", &clips::run[7]}}};
    static constexpr Slot actions[] = {
        {"Attack", &clips::chop},   {"Skill_0", &clips::cast},   {"Skill_1", &clips::whirl},
        {"Skill_2", &clips::smash}, {"Skill_3", &clips::summon}, {"Skill_4", &clips::toss},
        {"Skill_5", &clips::shoot}, {"Skill_6", &clips::stab},   {"Skill_7", &clips::slash}};
    static constexpr Slot others[] = {{"ReceiveDamage", &clips::flinch},
                                      {"Death", &clips::topple},
                                      {"Showcase", &clips::showOff},
                                      {"Victory", &clips::cheer},
                                      {"Spawn", &clips::hatch},
                                      {"Stun", &clips::dizzy},
                                      {"Dash", &clips::dash}};
    AnimatorController made;
    made.AddFloat("MoveX");
    made.AddFloat("MoveY");
    const int whole = made.AddLayer(), upper = made.AddLayer(upperBody);
    made.AddBlend(whole, "Idle_Blend", idle);
    made.AddBlend(whole, "Run_Blend", run);
    for (const auto& eight : {idle, run}) {
      for (const Slot& slot : eight) made.AddState(whole, slot.name, slot);
    }
    for (const Slot& slot : actions) {
      made.AddState(whole, slot.name, slot);
      made.AddState(upper, slot.name, slot);
    }
    for (const Slot& slot : others) made.AddState(whole, slot.name, slot);
    return made;
  }();
  return controller;
}

#include "animation_graph.h"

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

int AnimationGraph::AddLayer(PartMask mask) {
  definition->layers.push_back({mask, {}});
  return LayerCount() - 1;
}

void AnimationGraph::AddState(int layer, std::string_view name, ClipSlot slot) {
  definition->layers.at(layer).states.push_back({std::string(name), {AddSlot(slot)}, false});
}

void AnimationGraph::AddDirectionalBlend(int layer, std::string_view name,
                                         const std::array<ClipSlot, 8>& directionalClips) {
  std::array<int, 8> clipIndices;
  std::ranges::transform(directionalClips, clipIndices.begin(),
                         [this](const ClipSlot& slot) { return AddSlot(slot); });
  definition->layers.at(layer).states.push_back({std::string(name), clipIndices, true});
}

void AnimationGraph::AddFloatParameter(std::string_view name) { definition->floats.emplace_back(name); }

int AnimationGraph::AddSlot(const ClipSlot& slot) {
  if (const int existing = IndexOf(definition->clipNames, slot.name); existing >= 0) return existing;
  definition->clipNames.emplace_back(slot.name);
  clips.push_back(slot.clip);
  return int(clips.size()) - 1;
}

void AnimationGraph::ReplaceClip(std::string_view slotName, const AnimationClip* clip) {
  const int slot = IndexOf(definition->clipNames, slotName);
  if (slot >= 0 && clip) clips[slot] = clip;
}

int AnimationGraph::FindState(std::string_view state, int layer) const {
  if (layer < 0 || layer >= LayerCount()) return -1;
  return IndexOf(definition->layers[layer].states, state, &State::name);
}

int AnimationGraph::FindFloat(std::string_view name) const { return IndexOf(definition->floats, name); }

const AnimationGraph& CharacterAnimationGraph() {
  static const AnimationGraph graph = [] {
    using ClipSlot = AnimationGraph::ClipSlot;
    static constexpr std::array<ClipSlot, 8> idle{{{"Idle_N", &clips::idle},
                                                   {"Idle_NE", &clips::idle},
                                                   {"Idle_E", &clips::idle},
                                                   {"Idle_SE", &clips::idle},
                                                   {"Idle_S", &clips::idle},
                                                   {"Idle_SW", &clips::idle},
                                                   {"Idle_W", &clips::idle},
                                                   {"Idle_NW", &clips::idle}}};
    static constexpr std::array<ClipSlot, 8> run{{{"Run_N", &clips::run[0]},
                                                  {"Run_NE", &clips::run[1]},
                                                  {"Run_E", &clips::run[2]},
                                                  {"Run_SE", &clips::run[3]},
                                                  {"Run_S", &clips::run[4]},
                                                  {"Run_SW", &clips::run[5]},
                                                  {"Run_W", &clips::run[6]},
                                                  {"Run_NW", &clips::run[7]}}};
    static constexpr ClipSlot actions[] = {
        {"Attack", &clips::chop},   {"Skill_0", &clips::cast},   {"Skill_1", &clips::whirl},
        {"Skill_2", &clips::smash}, {"Skill_3", &clips::summon}, {"Skill_4", &clips::toss},
        {"Skill_5", &clips::shoot}, {"Skill_6", &clips::stab},   {"Skill_7", &clips::slash}};
    static constexpr ClipSlot others[] = {{"ReceiveDamage", &clips::flinch},
                                          {"Death", &clips::topple},
                                          {"Showcase", &clips::showOff},
                                          {"Victory", &clips::cheer},
                                          {"Spawn", &clips::hatch},
                                          {"Stun", &clips::dizzy},
                                          {"Dash", &clips::dash}};
    AnimationGraph result;
    result.AddFloatParameter("MoveX");
    result.AddFloatParameter("MoveY");
    const int whole = result.AddLayer(), upper = result.AddLayer(upperBody);
    result.AddDirectionalBlend(whole, "Idle_Blend", idle);
    result.AddDirectionalBlend(whole, "Run_Blend", run);
    for (const auto& eight : {idle, run}) {
      for (const ClipSlot& slot : eight) result.AddState(whole, slot.name, slot);
    }
    for (const ClipSlot& slot : actions) {
      result.AddState(whole, slot.name, slot);
      result.AddState(upper, slot.name, slot);
    }
    for (const ClipSlot& slot : others) result.AddState(whole, slot.name, slot);
    return result;
  }();
  return graph;
}

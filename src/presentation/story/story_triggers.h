// What begins a conversation by itself.
#pragma once
#include "dialogue_manager.h"

// A hero walks into the trigger collider of its object.
class NarrativeWorldTrigger : public Component {
 public:
  enum class TriggerType { None, FirstChest, BossGate, FirstElite };

  TriggerType type = TriggerType::None;
  bool destroyAfterTrigger = true;  // it fires once

  void Awake() override;
  void OnTriggerEnter(Collider& other) override;
};

// Its scene begins. Presses are left to the panel: read here too, each would count twice.
class GameDialogueTrigger : public Component {
 public:
  Ref<DialogueManager> manager;
  Conversation introConversation;

  void Start() override { manager->StartDialogue(introConversation); }
};

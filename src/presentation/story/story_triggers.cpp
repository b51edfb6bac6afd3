#include "story_triggers.h"

#include "character_entity.h"
#include "collider.h"
#include "narrative_manager.h"
#include "run_layers.h"

void NarrativeWorldTrigger::Awake() {
  object().layer = layers::sensors;
  game().physics.EnableTriggers(layers::sensors, layers::heroes);
}

void NarrativeWorldTrigger::OnTriggerEnter(Collider& other) {
  const Ref<NarrativeManager>& narrativeManager = *NarrativeManager::Instance;
  const bool isHero = other.object().Find<CharacterEntity>() || other.object().tag == "Player";
  if (!isHero || !narrativeManager) return;
  if (type == TriggerType::FirstChest) narrativeManager->OnFirstChestOpen();
  if (type == TriggerType::BossGate) narrativeManager->OnBossGateSeen();
  if (type == TriggerType::FirstElite) narrativeManager->OnFirstEliteSpawn();
  if (destroyAfterTrigger) type = TriggerType::None;
}

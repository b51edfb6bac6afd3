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
  const Ref<NarrativeManager>& teller = *NarrativeManager::Instance;
  const bool isHero = other.object().Find<CharacterEntity>() || other.object().tag == "Player";
  if (!isHero || !teller) return;
  if (type == TriggerType::FirstChest) teller->OnFirstChestOpen();
  if (type == TriggerType::BossGate) teller->OnBossGateSeen();
  if (type == TriggerType::FirstElite) teller->OnFirstEliteSpawn();
  if (destroyAfterTrigger) type = TriggerType::None;
}

#include "run_story.h"

#include "narrative_manager.h"
#include "network.h"

void OpenStory(const QString& scene) {
  if (!*hasReader || runner->IsRunning()) return;
  for (const Asset<MapStory>& story : MapStory::All()) {
    if (story.name() != scene) continue;
    const Ref<DialogueManager> panel = Open<DialogueManager>();
    panel->pauseGameOnDialogue = false;
    panel->guideProfile = story->guideProfile;
    panel->enemyProfile = story->enemyProfile;
    const auto teller = GameObject::Create("story")->Add<NarrativeManager>();
    static_cast<MapStory&>(*teller) = *story;
    teller->rememberedAs = scene;
  }
}

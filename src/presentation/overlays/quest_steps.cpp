#include "quest_steps.h"

#include "game_instance.h"
#include "language_manager.h"
#include "player_save.h"
#include "popup_text.h"

void QuestSteps::Begin() {
  before.clear();
  for (const Asset<QuestItem>& quest : GameInstance::Singleton->questData)
    before[quest->questId] = PlayerSave::LoadQuestProgress(quest->questId);
}

QString QuestSteps::Farthest() const {
  Asset<QuestItem> farthest;
  int done = 0;
  float best = 0;
  for (const Asset<QuestItem>& quest : GameInstance::Singleton->questData) {
    const int wanted = quest->requirement.targetAmount;
    const int now = std::min(PlayerSave::LoadQuestProgress(quest->questId), wanted);
    const float share = float(now) / float(std::max(wanted, 1));
    if (!before.contains(quest->questId) || now <= before[quest->questId] || share <= best) continue;
    farthest = quest, done = now, best = share;
  }
  if (!farthest) return {};
  return Tr("Quest: {0}, {1} of {2}", {PopupText::Translate(farthest->titleTranslated, farthest->title), done,
                                       farthest->requirement.targetAmount});
}

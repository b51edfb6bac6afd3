#include "quest_claim.h"

#include "game_instance.h"
#include "non_currency_reward.h"

RequestResult QuestClaimLocal::Validate(int questId) {
  const Asset<QuestItem> quest = GameInstance::Singleton->GetQuestItemById(questId);
  if (!quest) return RequestResult::Fail("2");
  if (PlayerSave::IsQuestCompleted(questId) && quest->questType != QuestType::Repeat)
    return RequestResult::Fail("0");
  const bool isDone = PlayerSave::LoadQuestProgress(questId) >= quest->requirement.targetAmount;
  return isDone ? RequestResult::Ok() : RequestResult::Fail("1");
}

RequestResult QuestClaimLocal::TryApply(int questId, ItemCreator itemCreator) {
  const RequestResult valid = Validate(questId);
  if (!valid.Success) return valid;
  quest = GameInstance::Singleton->GetQuestItemById(questId);
  progressBefore = PlayerSave::LoadQuestProgress(questId);
  if (quest->questType == QuestType::Repeat) {
    PlayerSave::SaveQuestProgress(questId, 0);
  } else {
    PlayerSave::SaveQuestCompletion(questId);
  }
  experience.AddAccount(quest->accountExp);
  experience.AddPass(quest->battlePassExp);
  experience.AddCharacter(PlayerSave::GetSelectedCharacter(), quest->selectedCharacterExp);
  if (quest->currencyAmount > 0) currencies.Earn(quest->currencyReward, quest->currencyAmount);
  unlocks = LocalGrant();
  GrantReward(NonCurrencyRewardOf(*quest), itemCreator);
  unlocks.Capture();
  return valid;
}

void QuestClaimLocal::Undo(bool staysClaimed) const {
  const int id = quest->questId;
  if (quest->questType == QuestType::Repeat) {
    PlayerSave::SaveQuestProgress(id, PlayerSave::LoadQuestProgress(id) + progressBefore);
  } else if (!staysClaimed) {
    PlayerSave::ClearQuestCompletion(id);
  }
  experience.Undo();
  currencies.Undo();
  unlocks.Undo();
}

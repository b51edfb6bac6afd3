#include "ui_quest_menu.h"

#include "backend_manager.h"
#include "game_instance.h"
#include "language_manager.h"
#include "monetization_manager.h"
#include "player_save.h"
#include "popup_text.h"

using PopupText::Translate;

namespace {

enum class Standing { Ready, InProgress, Completed };

Standing StandingOf(const QuestItem& quest) {
  if (PlayerSave::IsQuestCompleted(quest.questId)) return Standing::Completed;
  const bool isReached = PlayerSave::LoadQuestProgress(quest.questId) >= quest.requirement.targetAmount;
  return isReached ? Standing::Ready : Standing::InProgress;
}

QuestPrize ThingOf(const QuestItem& quest) {
  if (const auto& hero = quest.characterData; hero && quest.questReward == QuestReward::CharacterReward)
    return {hero->icon.name, 0, Translate(hero->characterNameTranslated, hero->characterName)};
  if (const auto& icon = quest.iconItem; icon && quest.questReward == QuestReward::IconReward)
    return {icon->icon.name, 0, Translate(icon->iconNameTranslated, icon->iconName)};
  if (const auto& frame = quest.frameItem; frame && quest.questReward == QuestReward::FrameReward)
    return {frame->icon.name, 0, Translate(frame->frameNameTranslated, frame->frameName)};
  if (const auto& item = quest.inventoryItem; item && quest.questReward == QuestReward::ItemReward)
    return {item->itemIcon.name, 0, item->GetDisplayTitle()};
  return {};
}

QVariantList PrizesOf(const QuestItem& quest) {
  QVariantList prizes;
  const auto add = [&](const QuestPrize& prize) {
    if (!prize.icon.isEmpty()) prizes << QVariant::fromValue(prize);
  };
  const auto count = [&](const QString& icon, int amount, const QString& name) {
    if (amount > 0) add({icon, amount, name});
  };
  add(ThingOf(quest));
  count(MonetizationManager::GetCurrencyIcon(quest.currencyReward).name, quest.currencyAmount,
        Currency::DisplayNameOf(quest.currencyReward));
  count("icon/xp", quest.selectedCharacterExp, Tr("Hero XP"));
  count("icon/pass", quest.battlePassExp, Tr("Pass XP"));
  count("icon/level", quest.accountExp, Tr("Player XP"));
  return prizes;
}

QuestRow RowOf(const QuestItem& quest, Standing standing) {
  const int target = std::max(quest.requirement.targetAmount, 0);
  const bool isDone = standing == Standing::Completed;
  return {.id = quest.questId,
          .picture = quest.icon.name,
          .title = Translate(quest.titleTranslated, quest.title),
          .text = Translate(quest.descriptionTranslated, quest.description),
          .reached = isDone ? target : std::clamp(PlayerSave::LoadQuestProgress(quest.questId), 0, target),
          .target = target,
          .done = isDone,
          .rewards = PrizesOf(quest)};
}

QString RefusalText(const QString& reason) {
  return reason == "0"   ? "Already completed!"
         : reason == "1" ? "Not enough progress!"
         : reason == "2" ? "Quest not found!"
                         : "Unknown error";
}

}  // namespace

int UIQuestMenu::ReadyCount() {
  return int(std::ranges::count_if(GameInstance::Singleton->questData,
                                   [](const auto& quest) { return StandingOf(*quest) == Standing::Ready; }));
}

// Else a quest for a level would be ready here and refused there.
void UIQuestMenu::Opened() {
  kind = int(QuestType::Daily);
  BackendManager::Service->RefreshQuestLevelProgressAsync().Detach();
}

void UIQuestMenu::Read() {
  QMap<Standing, QList<QuestRow>> rows;
  QMap<QuestType, int> readyOf;
  completed = tracked = 0;
  for (const Asset<QuestItem>& quest : GameInstance::Singleton->questData) {
    const Standing standing = StandingOf(*quest);
    readyOf[quest->questType] += standing == Standing::Ready;
    tracked += quest->questType != QuestType::Repeat;
    completed += quest->questType != QuestType::Repeat && standing == Standing::Completed;
    if (int(quest->questType) == kind) rows[standing] << RowOf(*quest, standing);
  }
  quests = rows[Standing::Ready] + rows[Standing::InProgress] + rows[Standing::Completed];

  const auto tab = [&](QuestType type, const QString& text) {
    return QVariantMap{{"text", text}, {"badge", readyOf[type]}};
  };
  kinds = {tab(QuestType::Normal, Tr("Story")), tab(QuestType::Daily, Tr("Daily")),
           tab(QuestType::Repeat, Tr("Repeat"))};
  ready = 0;
  for (const int count : readyOf) ready += count;
}

void UIQuestMenu::Undone(const QString& operation, const RequestResult&) {
  if (operation == "CompleteQuest") Say(Tr("The claim could not be saved and was undone."), "bad");
}

void UIQuestMenu::ShowKind(int wanted) {
  Do([&] {
    kind = wanted;
    ReadSoon();
  });
}

void UIQuestMenu::Claim(int questId) {
  Do([&] { ClaimThese({questId}).Detach(); });
}

void UIQuestMenu::ClaimAll() {
  Do([&] {
    QList<int> all;
    for (const auto& quest : GameInstance::Singleton->questData)
      if (StandingOf(*quest) == Standing::Ready) all << quest->questId;
    ClaimThese(all).Detach();
  });
}

Task<> UIQuestMenu::ClaimThese(QList<int> questIds) {
  const Turn turn(*this);
  if (!turn) co_return;
  for (const int id : questIds) {
    const RequestResult result = co_await BackendManager::Service->CompleteQuestAsync(id);
    if (!result.Success) WriteLog(Log::Level::Warning, LogName(), RefusalText(result.Reason).toStdString());
  }
}

#include "story_data.h"

#include "design_data.h"
#include "monster_prefabs.h"
#include "portrait_name.h"
#include "prefab.h"

namespace {

QString FaultOfSprites(const QStringList& sprites) {
  for (const QString& sprite : sprites)
    if (!PortraitName::Exists(sprite)) return "there is no portrait '" + sprite + "'";
  return {};
}

std::unique_ptr<const DesignData> LoadStories() {
  MakeMonsterPrefabs();
  auto data = std::make_unique<DesignData>();
  data->AllowFieldType<PrefabName>();
  data->Add<CharacterProfile>("story/speakers");
  data->Add<MapStory>("story/maps");
  data->Load();
  const QStringList faults =
      data->UnknownNameFaults<PrefabName>([](const QString& name) { return Prefab::Named(name.toStdString()); });
  if (!faults.isEmpty()) throw std::runtime_error(faults.join('\n').toStdString());
  return data;
}

const ReadAtStart storiesAtStart([] { MapStory::All(); });

}  // namespace

QString CharacterProfile::Fault() const { return FaultOfSprites(talkingSprites + QStringList{idleSprite}); }

QList<DialogueLine> MapStory::AllLines() const {
  QList<DialogueLine> lines = introConversation + firstChestConversation + firstLevelUpConversation +
                              firstEliteConversation + timeRunningOutConversation + bossGateSeenConversation +
                              bossSpawnConversation + bossDefeatedConversation + playerDeathMockery +
                              firstNightConversation + victoryConversation;
  for (const EnemyIntroduction& introduction : enemyIntroductions) lines << introduction.lines;
  return lines;
}

QString MapStory::Fault() const {
  QStringList sprites;
  for (const DialogueLine& line : AllLines())
    if (line.useSpecificExpression) sprites << line.emotionalSprite;
  return FaultOfSprites(sprites);
}

QList<Asset<MapStory>> MapStory::All() {
  static const std::unique_ptr<const DesignData> data = LoadStories();
  return data->All<MapStory>();
}

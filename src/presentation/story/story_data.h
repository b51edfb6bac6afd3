// Who speaks on a map and what they say, as `data/story` has it. A story has the name of its map's scene.
#pragma once
#include "asset.h"
#include "made_name.h"
#include "popup_text.h"

namespace dialogue {
Q_NAMESPACE
enum class Character { Guide, Enemy };
Q_ENUM_NS(Character)
}  // namespace dialogue

// Sprites are portraits of figures, at rest or in a moment of a clip: "Giant hen", "Giant hen/Roar/0.5".
struct CharacterProfile {
  Q_GADGET
  FIELD(QString, characterName)
  FIELD(NameTranslatedByLanguage, characterNameTranslated)
  FIELD(QString, idleSprite)
  FIELD(QStringList, talkingSprites)  // in turn, while his line is typed
  bool operator==(const CharacterProfile&) const = default;

  QString Fault() const;
};

struct DialogueLine {
  Q_GADGET
  FIELD(dialogue::Character, speaker)
  FIELD(QString, message)
  FIELD(NameTranslatedByLanguage, messageTranslated)
  FIELD(bool, useSpecificExpression)
  FIELD(QString, emotionalSprite)  // in place of the talking ones
  bool operator==(const DialogueLine&) const = default;
};
using Conversation = QList<DialogueLine>;

struct EnemyIntroduction {
  Q_GADGET
  FIELD(TemplateName, enemy)
  FIELD(bool, useFirstEliteConversation)  // in place of its lines
  FIELD(Conversation, lines)
  bool operator==(const EnemyIntroduction&) const = default;
};

struct MapStory {
  Q_GADGET
  FIELD(Asset<CharacterProfile>, guideProfile)
  FIELD(Asset<CharacterProfile>, enemyProfile)

  FIELD(Conversation, introConversation)
  FIELD(Conversation, firstChestConversation)
  FIELD(Conversation, firstLevelUpConversation)
  FIELD(Conversation, firstEliteConversation)
  FIELD(TemplateName, firstElite)  // of whom that speaks; none: of any
  FIELD(Conversation, timeRunningOutConversation)
  FIELD(Conversation, bossGateSeenConversation)
  FIELD(Conversation, bossSpawnConversation)
  FIELD(Conversation, bossDefeatedConversation)
  FIELD(Conversation, playerDeathMockery)

  // For the defence of a base
  FIELD(PopupLabel, mapRulesTitle, {"THE FARM"})
  FIELD(PopupLabel, mapRulesHeading, {"How the night works"})
  FIELD(QList<PopupLabel>, mapRules)
  FIELD(PopupLabel, mapRulesButton, {"At your service!"})
  FIELD(Conversation, firstNightConversation)
  FIELD(QList<EnemyIntroduction>, enemyIntroductions)
  FIELD(Conversation, victoryConversation)
  bool operator==(const MapStory&) const = default;

  QList<DialogueLine> AllLines() const;
  QString Fault() const;

  static QList<Asset<MapStory>> All();  // as they are in the files
};

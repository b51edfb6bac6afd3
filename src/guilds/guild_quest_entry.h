// What is said of one quest of the guild.
#pragma once
#include <QVariant>

#include "guild_records.h"

struct GuildQuestEntry {
  Q_GADGET
  FIELD(int, id)
  FIELD(QString, picture)
  FIELD(QString, title)
  FIELD(QString, text)
  FIELD(QString, kind)  // whether it comes again, in words; none: it doesn't
  FIELD(int, reached)
  FIELD(int, target)
  FIELD(bool, canClaim)
  FIELD(bool, isClaimed)
  FIELD(QVariantList, rewards)  // of `RewardTile`
  bool operator==(const GuildQuestEntry&) const = default;
};

// The game's design says what it is, the server how far it is. A server may know quests that this game doesn't.
GuildQuestEntry EntryOf(const GuildQuestUiData& quest);

// What can be claimed comes first, then what is still to do.
QList<GuildQuestEntry> EntriesOf(QList<GuildQuestUiData> quests);

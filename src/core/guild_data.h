// What designers say about guilds, in data/guild.json.
#pragma once
#include "coins.h"
#include "growth.h"
#include "guild_roles.h"
#include "quest_data.h"

// An emblem.
struct GuildIconData {
  Q_GADGET
  FIELD(QString, iconName)
  FIELD(NameTranslatedByLanguage, iconNameTranslated)
  FIELD(QString, iconId)
  FIELD(PictureName, icon)
  FIELD(bool, isUnlocked)
  bool operator==(const GuildIconData&) const = default;
};

// What all members do together.
struct GuildQuestData {
  Q_GADGET
  FIELD(int, guildQuestId)
  FIELD(PictureName, icon)
  FIELD(QString, title)
  FIELD(NameTranslatedByLanguage, titleTranslated)
  FIELD(QString, description)
  FIELD(DescriptionTranslatedByLanguage, descriptionTranslated)
  FIELD(QString, guildPointsCurrencyId, "GUILD_POINTS")
  FIELD(int, guildPointsAmount)
  FIELD(int, guildExp)
  FIELD(int, accountExp)
  FIELD(int, battlePassExp)
  FIELD(QuestRequirement, requirement)
  FIELD(QuestType, questType, QuestType::Daily)
  bool operator==(const GuildQuestData&) const = default;
};

// What a role may do. To kick is also to ban, and to change the icon also to change who may join.
struct GuildRoleConfig {
  Q_GADGET
  FIELD(GuildMemberRole, role)
  FIELD(bool, canInviteMembers)
  FIELD(bool, canAcceptJoinRequests)
  FIELD(bool, canRejectJoinRequests)
  FIELD(bool, canKickMembers)
  FIELD(bool, canChangeGuildIcon)
  FIELD(bool, canEditGuildMessage)
  FIELD(bool, canPromoteMembers)
  FIELD(bool, canDemoteMembers)
  FIELD(bool, canTransferLeadership)
  bool operator==(const GuildRoleConfig&) const = default;
};

struct GuildDatabase {
  Q_GADGET
  FIELD(QList<GuildIconData>, guildIcons)
  FIELD(bool, enableGuildQuests, true)
  FIELD(QList<GuildQuestData>, guildQuests)
  FIELD(QString, createGuildCurrencyId, coins::Gold)
  FIELD(int, createGuildCost, 1000)
  FIELD(int, minLevelRequired)  // of the account
  FIELD(int, minLengthGuildName, 3)
  FIELD(int, maxLengthGuildName, 20)
  FIELD(int, maxMembers, 30)
  FIELD(QString, guildPointsCurrencyId, "GUILD_POINTS")
  FIELD(GuildJoinPolicy, defaultJoinPolicy)
  FIELD(QList<GuildRoleConfig>, roles)
  FIELD(int, initialGuildExp, 100)  // from the first level to the second
  FIELD(int, finalGuildExp, 5000)
  FIELD(ExpCalculationMethod, guildExpCalculationMethod)
  FIELD(int, maxGuildLevel, 20)
  FIELD(QList<int>, guildLevelExpTable)  // by level, in place of the curve
  FIELD(int, maxGuildMessageLength, 200)
  bool operator==(const GuildDatabase&) const = default;

  QString Fault() const;
};

// The shipped one; tests put in their own.
struct GuildsInUse : GuildDatabase {
  GuildsInUse();
};
inline const PerGame<GuildsInUse> guildDatabase;

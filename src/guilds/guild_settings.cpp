#include "guild_settings.h"

#include "backend_manager.h"
#include "guild_ui_util.h"
#include "language_manager.h"
#include "ui_guild.h"

using GuildUiUtil::DescribeStatus;

void GuildSettings::Read() {
  const GuildSnapshotData snapshot = GuildLocalState::Snapshot();
  const GuildPermissionsData& may = snapshot.myPermissions;
  guild = snapshot.guild.name;
  picture = EmblemOf(snapshot.guild.iconId);
  message = snapshot.guild.guildMessage;
  mostLetters = guildDatabase->maxGuildMessageLength;
  policy = GuildUiUtil::NormalizeJoinPolicy(snapshot.guild.joinPolicy);
  policyHint = policy == "OPEN"     ? Tr("Anyone can join right away.")
               : policy == "CLOSED" ? Tr("The guild is not accepting new members.")
                                    : Tr("Players ask to join and officers approve them.");
  mayChangeEmblem = may.canChangeGuildIcon;
  mayEditMessage = may.canEditGuildMessage;
  mayChangePolicy = may.canChangeJoinPolicy;
  isLeader = GuildUiUtil::ParseRole(snapshot.myRole) == GuildMemberRole::Leader;
  emblems = FreeEmblems();
}

void GuildSettings::Ask(const QString& what) {
  Do([&] {
    asked = what;
    emblem = GuildLocalState::Snapshot().guild.iconId;
  });
}

void GuildSettings::ChooseEmblem(const QString& id) {
  Do([&] { emblem = id; });
}

// What was asked stays open, with all that was written there, until it is done.
Task<> GuildSettings::Carry(Deed deed) {
  const UIGuild::Turn turn(room());
  if (!turn) co_return;
  const RequestResult result = co_await deed.tell(**BackendManager::Service);
  if (!result.Success) {
    room().Say(DescribeStatus(result.Reason.isEmpty() ? deed.failure : result.Reason), "bad");
    co_return;
  }
  asked = "";
  if (!deed.done.isEmpty()) room().Say(DescribeStatus(deed.done), "good");
}

void GuildSettings::UseEmblem() {
  Do([&] {
    Carry({[id = emblem](IBackendService& server) { return server.Guild_SetIconAsync(id); },
           "guild_set_icon_failed"})
        .Detach();
  });
}

void GuildSettings::SaveMessage(const QString& text) {
  Do([&] {
    Carry({[=](IBackendService& server) { return server.Guild_SetMessageAsync(text.trimmed()); },
           "guild_set_message_failed", "saved"})
        .Detach();
  });
}

void GuildSettings::SetPolicy(const QString& wanted) {
  Do([&] {
    if (wanted == policy) return;
    Carry({[=](IBackendService& server) { return server.Guild_SetJoinPolicyAsync(wanted); },
           "guild_set_join_policy_failed", "join_policy_saved"})
        .Detach();
  });
}

void GuildSettings::Leave() {
  Do([&] {
    Carry({[](IBackendService& server) { return server.Guild_LeaveAsync(); }, "guild_leave_failed"}).Detach();
  });
}

void GuildSettings::Disband() {
  Do([&] {
    Carry({[](IBackendService& server) { return server.Guild_DisbandAsync(); }, "guild_disband_failed"}).Detach();
  });
}

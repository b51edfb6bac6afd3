#include "guild_members.h"

#include "guild_local_state.h"
#include "guild_ui_util.h"
#include "ui_guild.h"

QList<GuildMemberEntry> EntriesOf(const GuildSnapshotData& guild) {
  QList<GuildMemberSummaryData> members = guild.members;
  members.removeIf([](const GuildMemberSummaryData& one) { return one.userId < 1; });
  std::ranges::stable_sort(members, {}, [](const GuildMemberSummaryData& one) {
    return std::tuple(-GuildUiUtil::ParsePoints(one.memberPoints), GuildUiUtil::RolePriority(one.role),
                      one.userId);
  });
  QList<GuildMemberEntry> entries;
  for (const GuildMemberSummaryData& member : members)
    entries << EntryOf(member, int(entries.size()) + 1, guild.myPermissions);
  return entries;
}

void GuildMembers::RefreshContent() {
  const QList<GuildMemberEntry> entries = EntriesOf(GuildLocalState::Snapshot());
  members = entries;
  canManageMembers = std::ranges::any_of(entries, &GuildMemberEntry::hasSettings);
}

void GuildMembers::OpenMemberActions(int userId) {
  RunSafely([&] {
    Ref<UIGuildMemberActionsPanel> panel = object().Find<UIGuildMemberActionsPanel>();
    if (!panel) panel = object().Add<UIGuildMemberActionsPanel>();
    panel->Open(userId);
    menu().HideSuccessToast();  // "Saved!" would cover the member's name
    memberActions = &*panel;
  });
}

double GuildMembers::ToastDuration() const {
  const Ref<UIGuildMemberActionsPanel> panel = object().Find<UIGuildMemberActionsPanel>();
  return panel && panel->isOpen ? 2 : 2.5;
}

bool GuildMembers::ClosePopup() {
  const Ref<UIGuildMemberActionsPanel> panel = object().Find<UIGuildMemberActionsPanel>();
  return panel && panel->ClosePopup();
}

#include "guild_members.h"

#include "guild_local_state.h"
#include "guild_ui_util.h"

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

void GuildMembers::Read() {
  const QList<GuildMemberEntry> entries = EntriesOf(GuildLocalState::Snapshot());
  members = entries;
  manages = std::ranges::any_of(entries, &GuildMemberEntry::hasSettings);
}

void GuildMembers::OpenSettings(int userId) {
  Do([&] {
    Ref<UIGuildMemberActionsPanel> panel = object().Find<UIGuildMemberActionsPanel>();
    if (!panel) panel = object().Add<UIGuildMemberActionsPanel>();
    panel->Open(userId);
    sheet = &*panel;
  });
}

double GuildMembers::ReadingTime() const {
  const Ref<UIGuildMemberActionsPanel> panel = object().Find<UIGuildMemberActionsPanel>();
  return panel && panel->isOpen ? 2 : 2.5;
}

bool GuildMembers::CloseInside() {
  const Ref<UIGuildMemberActionsPanel> panel = object().Find<UIGuildMemberActionsPanel>();
  return panel && panel->CloseInside();
}

// What members of a guild have to do with each other: a line for each tab of the overview in guild_tabs.cpp.
#pragma once
#include <functional>

#include "guild_page.h"
#include "guild_records.h"

struct GuildTab {
  QString icon, name;
  std::function<void(GuildPages&, GameObject&)> show;
  bool isOpen = true;  // to a member with these rights
  int badge = 0;       // what waits for him there
};

QList<GuildTab> GuildTabs(const GuildSnapshotData& guild);

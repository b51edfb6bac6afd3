#include "guild_members.h"

#include "guild_local_state.h"

void GuildMembers::Read() {
  QStringList all;
  for (const auto& member : GuildLocalState::Snapshot().members) all << member.displayName;
  names = all;
}

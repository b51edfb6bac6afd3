#include "guild_requests.h"

#include "guild_local_state.h"

void GuildRequests::Read() {
  QStringList all;
  for (const auto& request : GuildLocalState::GetRequests()) all << request.displayName;
  names = all;
}

// What a member does in his guild: nothing else can be pressed until it is answered, and the player reads how it
// went.
//   const auto kick = [=](IBackendService& service) { return service.Guild_KickMemberAsync(id); };
//   if (co_await DoInGuild(room(), kick, "", "kick_failed")) …
// The codes are those of `GuildUiUtil::DescribeStatus`.
#pragma once
#include "i_backend_service.h"

class UIGuild;

using GuildDeed = std::function<Task<RequestResult>(IBackendService&)>;

// `done` may be empty: then one sees it. False: refused, or another deed is under way.
Task<bool> DoInGuild(Ref<UIGuild> room, GuildDeed deed, QString done, QString failure);

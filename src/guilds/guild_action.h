// Runs a guild action and shows its result. Until then, no other action can begin.
//   const auto kick = [=](IBackendService& service) { return service.Guild_KickMemberAsync(id); };
//   if (co_await RunGuildAction(menu(), kick, "", "kick_failed")) …
// `successCode` and `failureCode` are codes of messages for `GuildUiUtil::DescribeStatus`.
#pragma once
#include "i_backend_service.h"

class UIGuild;

using GuildAction = std::function<Task<RequestResult>(IBackendService&)>;

// If `successCode` is empty, success shows no message. Returns false if the action fails, or if another one is
// still running. After true, the server can still refuse the action, which is then rolled back.
Task<bool> RunGuildAction(Ref<UIGuild> menu, GuildAction action, QString successCode, QString failureCode);

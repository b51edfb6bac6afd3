// Commands for friends. The first two sign the player in to a simulated server inside the program:
//   friends 12           gives the player 12 friends: some offline, some online, some in a run or match
//   friend-requests 3    sends the player 3 friend requests
//   friend-comes-online  one of the offline friends comes online
//   get-invitation coop  a friend invites the player to a co-op run, or with `pvp` to a match
#pragma once

class ScriptDriver;

void RegisterFriendCommands(ScriptDriver& driver);

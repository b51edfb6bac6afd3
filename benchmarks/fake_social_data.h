// Gives the player many friends and a full guild, without a server.
#pragma once

void MakeFriends(int count);
void FillGuild();   // makes the player its leader; it has members, quests, join requests and bans
void LeaveGuild();  // the player is in no guild, but can find others

// Whom a player meets who has been here for long: friends, and a guild that is full. No server is needed for it.
#pragma once

void MakeFriends(int count);
void FillGuild();   // he leads it: members, quests, and lists of those who ask and who are banned
void LeaveGuild();  // there are others to choose from

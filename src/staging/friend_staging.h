// Commands for scripts about friends. From then on the player is signed in at a server inside the program:
//   friends 12         he has twelve of them; some are there, and some play
//   strangers 3        so many ask to be his friends
//   comes              one who wasn't there comes online
//   call coop          a friend invites him to a run; also pvp
#pragma once

class Driver;

void TeachFriendStaging(Driver& driver);

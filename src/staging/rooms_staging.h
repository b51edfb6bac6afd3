// Commands for what waits in the rooms at home:
//   letters 500             each with a gift, and some with odd names
//   harvest 12              the level of the harvest pass
//   progress 10 1           of the quest with this number
//   ranked 500              a server knows so many players; the account stays on the device
//   visit Ranking           goes there, whether or not home has a door to it
#pragma once

class Driver;

void TeachRoomsStaging(Driver& driver);

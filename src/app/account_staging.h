// Commands for what the player owns:
//   wallet GO 24860        so much of a currency
//   own wizard scythe      heroes and things, by the names of their design; as often as they are named
//   raise scythe 3         all of them, or a hero, or the account: their level
//   temper scythe epic     all of them: their tier
//   train knight 500 60    experience of a hero, and mastery
//   cleared 5000           he has won somewhere, and so many rotten ones are gone: for quests
#pragma once

class Driver;

void TeachAccountStaging(Driver& driver);

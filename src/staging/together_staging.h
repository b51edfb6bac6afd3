// Commands for scripts that play together, each in a window of his own:
//   company 2      so many others come into the session; they are only there to be seen in a room
//   pulse          from now on one watches how long nothing moves that belongs to whoever leads
//   stood 4        fails if that was longer than so many seconds on the wall
//   begun          fails before the countdown of a match is over
//   played 120     the match has lasted so many seconds longer, as this player has seen it; fails before it begins
//   tally          prints what all players have to agree on
//   absent 5       the program stands still, as if the device slept
//   vanish         it ends at once and without a goodbye, like one that is killed
#pragma once

class Driver;

void TeachTogetherStaging(Driver& driver);

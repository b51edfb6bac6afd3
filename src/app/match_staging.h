// Commands that show the boards of a match against others, with a match that only stands in for one:
//   match Arena 7 5          the run becomes one of this mode, with a score for each team; ours is team 0
//   rival Anna knight 1      somebody else's hero, in this team
//   countdown 3              seconds until it begins; 0: "Ready"; -1: it is under way
//   knockout Anna Bert 8     the first has knocked out the second, who is back in so many seconds
//   result 0 -1              the team that has won (-1: none), and our place in a battle royale
#pragma once

class Driver;

void TeachMatchStaging(Driver& driver);

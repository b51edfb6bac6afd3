// What the games of foes report in a match against others. They may be of their own making, so no more of it
// counts than honest heroes can do. `./balance --versus` is where the figures come from.
#pragma once
#include <algorithm>
#include <map>

#include "network.h"

// How much each player has dealt to something lately.
class FoesWord {
 public:
  struct Most {
    double atOnce = 0, perSecond = 0;  // points
  };

  // Whether he can have dealt so much more.
  bool IsPossible(Player by, double points, Most most, double now) {
    Dealt& dealt = all[by];
    dealt.points = std::max(dealt.points - (now - dealt.at) * most.perSecond, 0.);
    dealt.at = now;
    if (dealt.points + points > most.atOnce) return false;
    dealt.points += points;
    return true;
  }
  void Clear() { all.clear(); }

  // Whether it comes from as near as heroes strike. Allies do so in the name of theirs, who may have gone on.
  static bool IsFromNear(const GameObject& attacker, Vector3 place);

 private:
  struct Dealt {
    double points = 0, at = 0;  // s
  };
  std::map<Player, Dealt> all;
};

// Stuns and pushes that follow each other would leave a hero nothing to do. Whom foes have held for some seconds
// shakes off all that comes next. In 60 matches of bots nobody came to more than 3.
class Steadfastness {
 public:
  // Whether he can be held for so much longer.
  bool Yields(double seconds, double now) {
    constexpr double most = 5, recovery = .25, rest = 10;  // s, s in a second, s
    held = std::max(held - (now - at) * recovery, 0.);
    at = now;
    if (now < firmUntil) return false;
    if (held + seconds <= most) return held += seconds, true;
    firmUntil = now + rest;
    return false;
  }

 private:
  double held = 0, at = 0, firmUntil = 0;  // s
};

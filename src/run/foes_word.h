// What the games of foes report in a match against others. They may be of their own making, so no more of it
// counts than honest heroes can do. `./balance --versus` is where the figures come from.
#pragma once
#include <algorithm>
#include <map>

#include "allowance.h"
#include "session.h"
#include "vector.h"

class GameObject;

// How much each player has dealt to something lately.
class FoesWord {
 public:
  struct Most {
    double atOnce = 0, perSecond = 0;  // points
  };

  // Whether he can have dealt so much more with `attacker` to what stands at `place`: heroes strike from nearby,
  // and so do allies in the name of theirs, who may have gone on. Else he is noted in the log, once, for whoever
  // looks into a complaint.
  bool IsPossible(Player by, double points, Most most, const GameObject& attacker, Vector3 place);
  void Clear() { dealt.clear(); }

 private:
  std::map<Player, Allowance> dealt;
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

// Hits that have counted already: the same one can come by several ways.
#pragma once
#include <algorithm>
#include <vector>

#include "clock.h"
#include "network_object.h"

class SeenHits {
 public:
  static constexpr int damage = -1;  // in place of the kind of a status effect: each of a hit counts once

  // Whether it has come within the last seconds; from now on it has. If the attacker isn't known, it goes by who
  // told of it.
  bool IsRepeat(const Ref<GameObject>& attacker, std::uint64_t hitId, int kind, double now, Player teller = {}) {
    constexpr double memory = 3;  // s
    seen.erase(seen.begin(), std::ranges::lower_bound(seen, now - memory, {}, &Seen::time));
    const Ref<NetworkObject> shared = attacker ? attacker->Find<NetworkObject>() : Ref<NetworkObject>();
    const Hit hit{hitId, shared && shared->id ? shared->id : teller.number, kind};
    if (std::ranges::find(seen, hit, &Seen::hit) != seen.end()) return true;
    if (std::ssize(seen) >= most) seen.erase(seen.begin(), seen.begin() + most / 2);
    seen.push_back({hit, now});
    return false;
  }
  void Clear() { seen.clear(); }

 private:
  static constexpr std::ptrdiff_t most = 1000;  // a flood of them would take long to look through

  struct Hit {
    std::uint64_t id = 0;
    std::uint32_t attacker = 0;  // or the teller's number, which is below all ids; 0: nobody known
    int kind = damage;
    bool operator==(const Hit&) const = default;
  };
  struct Seen {
    Hit hit;
    double time = 0;  // s of the match
  };
  std::vector<Seen> seen;  // the oldest first; it keeps its room, so that a hit asks for no memory
};

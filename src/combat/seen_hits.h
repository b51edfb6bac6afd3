// Hits that have counted already: the same one can come by several ways.
#pragma once
#include <map>

#include "clock.h"
#include "network_object.h"

class SeenHits {
 public:
  static constexpr int damage = -1;  // in place of the kind of a status effect: each of a hit counts once

  // Whether it has come within the last seconds; from now on it has.
  bool IsRepeat(const Ref<GameObject>& attacker, std::uint64_t hitId, int kind, double now) {
    constexpr double memory = 3;  // s
    std::erase_if(seenAt, [now](const auto& seen) { return now - seen.second > memory; });
    const Ref<NetworkObject> shared = attacker ? attacker->Find<NetworkObject>() : Ref<NetworkObject>();
    return !seenAt.try_emplace({shared ? shared->id : 0, hitId, kind}, now).second;
  }
  void Clear() { seenAt.clear(); }

 private:
  struct Hit {
    std::uint32_t attacker = 0;  // 0: nobody known
    std::uint64_t id = 0;
    int kind = damage;
    auto operator<=>(const Hit&) const = default;
  };
  std::map<Hit, double> seenAt;  // s of game time
};

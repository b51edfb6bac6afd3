// So much at once, and more only as time goes on. Nobody reads hundreds of numbers or sparks, and they would hide
// the fight: of a flood only some are shown. Nor is a flood believed that other players report.
#pragma once
#include <algorithm>
#include <utility>

class Allowance {
 public:
  // Whether `count` more may begin now, if each lasts for `seconds` and about `most` are to be seen at a time.
  bool Take(double count, double most, double seconds, double now) {
    return Spend(count, most, refill / seconds * most, now);
  }

  // The same where `perSecond` come back.
  bool Spend(double count, double most, double perSecond, double now) {
    used = std::max(used - (now - std::exchange(asked, now)) * perSecond, 0.);
    if (used + count > most) return false;
    used += count;
    return true;
  }

 private:
  static constexpr double refill = .8;  // share of all that comes back in a lifetime

  double used = 0, asked = 0;  // s
};

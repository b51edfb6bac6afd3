// Which piece of equipment the shop has today, by the device's clock.
#pragma once
#include <chrono>

namespace DailyPieceRotation {

using LocalTime = std::chrono::local_seconds;

constexpr int none = -1;

int Slot(LocalTime now);  // days since the first one
std::chrono::seconds UntilNext(LocalTime now);
int Index(int slot, int count);  // in a list of so many, each of which has its turn

struct TimeLeft {
  int hours, minutes;  // never 0 of both

  bool operator==(const TimeLeft&) const = default;
};
TimeLeft Remaining(std::chrono::seconds left);

}  // namespace DailyPieceRotation

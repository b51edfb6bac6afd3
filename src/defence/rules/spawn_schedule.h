// In which order and at what pace the monsters of a night come.
#pragma once
#include <span>
#include <vector>

namespace SpawnSchedule {

// Places in `counts`, in turn: 3, 1 and 2 of them give 0, 1, 2, 0, 2, 0.
std::vector<int> Interleave(std::span<const int> counts);

// The first comes at once, the last after `duration`.
constexpr float Interval(int count, float duration) {
  return count > 1 && duration > 0 ? duration / float(count - 1) : 0;
}

}  // namespace SpawnSchedule

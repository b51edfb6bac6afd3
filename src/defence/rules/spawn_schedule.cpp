#include "spawn_schedule.h"

std::vector<int> SpawnSchedule::Interleave(std::span<const int> counts) {
  std::vector<int> order;
  for (std::size_t before = 1, round = 0; order.size() != before; ++round) {
    before = order.size();
    for (std::size_t i = 0; i < counts.size(); ++i)
      if (counts[i] > int(round)) order.push_back(int(i));
  }
  return order;
}

#include "daily_piece_rotation.h"

#include <algorithm>
#include <cstdint>

using std::chrono::days, std::chrono::hours, std::chrono::minutes, std::chrono::seconds;

namespace {

constexpr std::chrono::local_days firstDay = std::chrono::local_days(std::chrono::year(2026) / 1 / 1);
constexpr int stride = 7;

}  // namespace

int DailyPieceRotation::Slot(LocalTime now) { return int(std::chrono::floor<days>(now - firstDay).count()); }
seconds DailyPieceRotation::UntilNext(LocalTime now) { return firstDay + days(Slot(now) + 1) - now; }

int DailyPieceRotation::Index(int day, int pieceCount) {
  if (pieceCount < 1) return none;
  const std::int64_t index = std::int64_t(day) * (pieceCount % stride == 0 ? 1 : stride) % pieceCount;
  return int(index < 0 ? index + pieceCount : index);
}

DailyPieceRotation::TimeLeft DailyPieceRotation::Remaining(seconds left) {
  const seconds shown = std::max(left, seconds(0));
  const auto whole = std::max(std::chrono::ceil<minutes>(shown), std::chrono::floor<hours>(shown) + minutes(1));
  return {int(whole / hours(1)), int(whole % hours(1) / minutes(1))};
}

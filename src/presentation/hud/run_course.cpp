#include "run_course.h"

#include "gameplay_manager.h"

RunCourse CourseOf(const GameplayManager& run) {
  if (run.IsPvp() || run.winCondition == WinCondition::KillBoss || run.GetSurvivalTime() < 1) return {};
  return {.goal = run.winCondition == WinCondition::SurvivalTime ? "ranking" : "boss",
          .done = std::clamp(1 - float(run.GetTimeRemaining()) / float(run.GetSurvivalTime()), 0.f, 1.f)};
}

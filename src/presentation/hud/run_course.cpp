#include "run_course.h"

#include "defence_run.h"
#include "gameplay_manager.h"
#include "language_manager.h"

RunCourse CourseOf(const GameplayManager& run) {
  if (const DefenceCourse base = defenceRun->Course(); base.nights > 0)
    return {.goal = "boss", .done = float(base.night - 1) / float(base.nights)};
  if (run.IsPvp() || run.winCondition == WinCondition::KillBoss || run.GetSurvivalTime() < 1) return {};
  return {.goal = run.winCondition == WinCondition::SurvivalTime ? "ranking" : "boss",
          .done = std::clamp(1 - float(run.GetTimeRemaining()) / float(run.GetSurvivalTime()), 0.f, 1.f)};
}

int SecondsLasted(const GameplayManager& run) {
  const DefenceCourse base = defenceRun->Course();
  return base.nights > 0 ? base.seconds : run.GetSurvivalTime() - run.GetTimeRemaining();
}

int GoldFound(const GameplayManager& run) {
  const DefenceCourse base = defenceRun->Course();
  return base.nights > 0 ? base.gold : run.GetGainGold();
}

QString WhatADefeatKeeps() {
  return defenceRun->Course().nights > 0 ? Tr("You keep the gold you found all the same.")
                                         : Tr("Only a victory keeps the gold and the rewards.");
}

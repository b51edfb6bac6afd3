// How far a run has come on its way to what ends it, for a `CourseBar`.
#pragma once
#include "record.h"

class GameplayManager;

struct RunCourse {
  Q_GADGET
  FIELD(QString, goal)  // an icon; none: the clock leads to nothing
  FIELD(float, done)    // 0 … 1
  bool operator==(const RunCourse&) const = default;
};

RunCourse CourseOf(const GameplayManager& run);
int SecondsLasted(const GameplayManager& run);
int GoldFound(const GameplayManager& run);
QString WhatADefeatKeeps();  // in words

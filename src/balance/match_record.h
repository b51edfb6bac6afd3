// What happened in one match of bots. Times are seconds of the match.
#pragma once
#include "record.h"

struct MatchOrder {
  Q_GADGET
  FIELD(QString, mode)  // its key
  FIELD(int, seed)
  FIELD(int, level, 1)          // to which all heroes were raised at home
  FIELD(float, step, 1.f / 30)  // s of a frame
  bool operator==(const MatchOrder&) const = default;
};

struct MatchFighter {
  Q_GADGET
  FIELD(QString, hero)
  FIELD(int, team)
  FIELD(int, kills)
  FIELD(int, falls)
  FIELD(bool, isPlayer)
  bool operator==(const MatchFighter&) const = default;
};

struct MatchRecord : MatchOrder {
  Q_GADGET
  FIELD(bool, isOver)
  FIELD(int, winner, -1)    // a team; -1: a draw
  FIELD(int, second)        // in which it ended
  FIELD(bool, tookAllTime)  // and wasn't decided before
  FIELD(int, firstBlow)     // s until the player was hurt
  FIELD(QList<int>, scores)
  FIELD(QList<MatchFighter>, fighters)
  FIELD(QStringList, idle)    // who stood about, and when
  FIELD(QStringList, faults)  // warnings and errors
  bool operator==(const MatchRecord&) const = default;
};

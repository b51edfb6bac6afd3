// How well bots play against somebody who is alone with them: gently at first, and a little better after each of
// his victories, as `data/bot_grades.json` has it. Where several players meet, bots are as good as they can be.
#pragma once
#include <optional>

#include "per_game.h"
#include "record.h"

struct BotGrade {
  Q_GADGET
  FIELD(int, victories)         // after which they play like this; from one row to the next they grow evenly
  FIELD(float, reaction, .25f)  // s until they do something about a shot that they see
  FIELD(float, miss, 1)         // times as far beside their aim
  FIELD(float, pause, 1)        // times as long between two attacks
  FIELD(float, rest, 1)         // times as long between two skills
  FIELD(float, weight, 1)       // of their blows
  bool operator==(const BotGrade&) const = default;

  QString Fault() const;

  static BotGrade After(int victories);
  static BotGrade OfMatch();  // of this player's, now
};

void CountVictory();  // over others, on this device
// In place of those that are counted, for measurements.
inline const PerGame<std::optional<int>> measuredVictories;

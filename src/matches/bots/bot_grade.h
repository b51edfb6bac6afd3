// How well bots play against somebody who is alone with them, as `data/bot_grades.json` has it: gently at first, a
// little better after each match that he wins and a little worse after each that he loses. So he soon meets his
// equals. Where several players meet, bots are as good as they can be.
#pragma once
#include <optional>

#include "per_game.h"
#include "record.h"

struct BotGrade {
  Q_GADGET
  FIELD(int, lead)              // of his victories over his defeats; from one row to the next bots grow evenly
  FIELD(float, reaction, .25f)  // s until they do something about a shot that they see
  FIELD(float, pause, 1)        // times as long between two attacks
  FIELD(float, rest, 1)         // times as long between two skills
  bool operator==(const BotGrade&) const = default;

  QString Fault() const;

  static BotGrade At(int lead);
  static BotGrade OfMatch();  // of this player's, now
};

void CountMatch(bool won);  // on this device
int CountedLead();
// In place of that one, for measurements.
inline const PerGame<std::optional<int>> measuredLead;

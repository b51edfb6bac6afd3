// What plays a hero in a player's place. On his object.
#pragma once

class BotBrain {
 public:
  virtual ~BotBrain() = default;
  virtual bool IsDriving() const = 0;
};

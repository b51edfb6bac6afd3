// What one sees over the field while the run goes on.
#pragma once
#include "field_plan.h"
#include "screen.h"

struct TakenGift {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(int, level)
  FIELD(bool, isComplete)
  bool operator==(const TakenGift&) const = default;
};

class FieldHud : public Screen {
  Q_OBJECT
  SHOWN(int, health)
  SHOWN(int, fullHealth)
  SHOWN(int, secondsLeft)
  SHOWN(int, kills)
  SHOWN(int, coins)
  SHOWN(int, level)
  SHOWN(float, nextLevel)  // from 0 to 1
  SHOWN(int, combo)
  SHOWN(float, dashRest)   // s
  SHOWN(float, dashPause)  // s
  SHOWN(bool, isNight)
  SHOWN(int, players)
  SHOWN(bool, hasTreasure)  // out of sight
  SHOWN(float, treasureX)   // where to, as shares of the window
  SHOWN(float, treasureY)
  SHOWN(QString, boss)      // its name; none: there is no boss
  SHOWN(float, bossHealth)  // from 0 to 1
  ROWS(TakenGift, gifts, icon)

  void PointToTreasure();

 public:
  void Update() override;

  Q_INVOKABLE void Dash();
  Q_INVOKABLE void Pause();
};

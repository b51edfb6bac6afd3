// Where the friends are who can't be seen, and whether the line to them holds.
#pragma once
#include "hud_screen.h"
#include "record.h"

struct FriendArrow {
  Q_GADGET
  FIELD(int, key)
  FIELD(QString, figure)
  FIELD(int, angle)  // degrees, clockwise from the right: that way he is
  FIELD(bool, down)
  bool operator==(const FriendArrow&) const = default;
};

class Companions : public HudScreen {
  Q_OBJECT
  SHOWN(bool, isCutOff)  // the line is being taken up again
  ROWS(FriendArrow, arrows, key)

 public:
  void Update() override;
};

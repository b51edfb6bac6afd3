// Where the friends are who can't be seen, who of all players has left, and whether the line to them holds.
#pragma once
#include <map>

#include "hud_screen.h"
#include "network.h"
#include "record.h"

struct FriendArrow {
  Q_GADGET
  FIELD(int, key)
  FIELD(QString, figure)
  FIELD(int, angle)  // degrees, clockwise from the right: that way he is
  FIELD(bool, down)
  bool operator==(const FriendArrow&) const = default;
};

class Companions : public HudScreen, public SessionListener {
  Q_OBJECT
  SHOWN(bool, isCutOff)     // the line is being taken up again
  SHOWN(QString, farewell)  // for a moment after somebody has left
  SHOWN(QString, leaver)    // his figure
  ROWS(FriendArrow, arrows, key)

 public:
  void Update() override;
  void OnPlayerLeft(Player player) override;

 private:
  struct Known {
    QString name, figure;
  };
  void KnowAll();
  void ShowArrows();

  std::map<Player, Known> players;  // his hero goes before one hears of it
  QString lastLeaver;
  Moment left;
};

// The way through the campaign, as its map shows it. A stretch leads from one place to the next; the player
// watches once how it is drawn, after the win that has opened it.
#pragma once
#include "component.h"

class CampaignMapMenu : public Component {
 public:
  static constexpr double pause = 0.4, drawSeconds = 2.2;  // s of real time, before the first stretch and for each

  double way = 0;  // stretches that are drawn; 1.4: the second is 40 % there
  bool IsDrawing() const { return way < open; }

  void OnEnable() override;  // whenever the map is shown
  void Update() override;

 private:
  int open = 0;
  double drawn = 0;  // s; below 0: it has yet to begin
};

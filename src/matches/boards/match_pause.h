// The pause of a match: how one wins it, and how he has fought so far.
#pragma once
#include "pause_menu_view.h"

class MatchPause : public PauseMenuView {
  Q_OBJECT

 protected:
  void Refresh() override;
};

// Plays the music of a match, and another piece when 30 s are left.
#pragma once
#include <QString>

#include "component.h"

class MatchMusic : public Component {
 public:
  void Update() override;

 private:
  QString playing;
};

// The music of a match, which knows its last half minute, and the word that ten seconds are left.
#pragma once
#include <QString>

#include "component.h"

class MatchSounds : public Component {
 public:
  void Update() override;

 private:
  QString playing;
  int lastSeconds = 0;
};

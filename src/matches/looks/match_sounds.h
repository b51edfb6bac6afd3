// The music of a match, which knows its last half minute.
#pragma once
#include <QString>

#include "component.h"

class MatchSounds : public Component {
 public:
  void Update() override;

 private:
  QString playing;
};

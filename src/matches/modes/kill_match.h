// Two sides, and who brings down more of the other: until time is up, or until one has enough.
#pragma once
#include "match_mode.h"

class KillMatch : public MatchMode {
 public:
  void OnKill(CharacterEntity& killer, CharacterEntity& victim) override;
  std::optional<int> WonBy() const override;

  void Update() override;
};

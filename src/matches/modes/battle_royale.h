// Everybody is alone, and nobody comes back: the last one wins.
#pragma once
#include "match_mode.h"

class BattleRoyale : public MatchMode {
 public:
  void OnKill(CharacterEntity& killer, CharacterEntity& victim) override;
  std::optional<int> WonBy() const override;
  std::optional<int> SecondsDown(const CharacterEntity&) const override { return {}; }
};

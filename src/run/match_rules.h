// The rules of a match against others.
#pragma once
#include <QString>
#include <vector>

#include "per_game.h"
#include "provided.h"
#include "pvp_mode_data.h"
#include "ref.h"
#include "vector.h"

class CharacterEntity;
class GameObject;

struct MatchRules {
  using Mode = PvpModeType;

  virtual ~MatchRules() = default;
  virtual bool IsReady() const { return false; }
  virtual Mode GetMode() const { return Mode::TeamDeathmatch; }
  virtual QString BattleName() const { return {}; }  // of its mode, in the player's language
  virtual bool TeamsAssigned() const { return false; }
  virtual bool IsPreMatchLockActive() const { return false; }
  virtual float DamageTaken() const { return 1; }  // factor on what heroes suffer
  virtual float OddsOf(const Ref<GameObject>& /*attacker*/, const CharacterEntity& /*victim*/) const { return 1; }
  virtual bool IsVictoryPaid() const { return true; }  // once it is over
  virtual int MostGold() const { return 0; }           // that anybody can have gained in it by now
  virtual int GetTeamScore(int /*team*/) const { return 0; }
  virtual void SetTeamScore(int /*team*/, int /*value*/) {}
  virtual void AddTeamScore(int /*team*/, int /*delta*/) {}
  virtual void ApplyPreMatchLockIfNeeded(const Ref<CharacterEntity>&) {}

  // Who fights along with the heroes: all are hit targets.
  virtual std::vector<Ref<GameObject>> Minions() const { return {}; }
  virtual std::vector<Ref<GameObject>> Towers() const { return {}; }
};
inline const PerGame<Provided<MatchRules>> matchRules;

// What the account asks of the defence of a base. Without one there is nothing to count, and nothing to send.
#pragma once
#include "per_game.h"
#include "provided.h"

struct DefenceAccount {
  virtual ~DefenceAccount() = default;

  // Of the run that is just ending
  virtual int NightsSurvived() const { return 0; }
  virtual int StructuresBuilt() const { return 0; }
  virtual int YolkCollected() const { return 0; }
  virtual int BossesDefeated() const { return 0; }

  virtual void SendMailsOfWin(int /*mapId*/) {}  // each of them once
  virtual void GrantChests(int /*mapId*/) {}     // of the run that was won there
  virtual void SendMailsDue() {}                 // once in all, and once a day
};
inline const PerGame<Provided<DefenceAccount>> defenceAccount;

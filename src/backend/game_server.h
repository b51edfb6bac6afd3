// What others ask of the server, beside the account. Without one there is nothing to tell.
#pragma once
#include "account_records.h"
#include "per_game.h"
#include "provided.h"

struct GameServer {
  virtual ~GameServer() = default;
  virtual BanSnapshotDto Ban() const { return {}; }  // as the last login told it
};
inline const PerGame<Provided<GameServer>> gameServer;

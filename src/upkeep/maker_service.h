// The web service of the game's maker. Nobody signs in there, and no word to it says who plays. The game ships
// without an address: then nothing is sent and nothing asked.
#pragma once
#include "http.h"

struct MakerService {
  QString address;
  Http http;  // apart from the game server's: no login reaches it

  void Begin(const QString& serviceUrl);  // throws if others could read on the way what is sent there
  bool IsThere() const { return !address.isEmpty(); }
};
inline const PerGame<MakerService> makerService;

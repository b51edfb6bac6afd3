#include "doubts.h"

#include <set>

#include "game.h"

void Doubt(Player player) {
  static const PerGame<std::set<Player>> doubted;
  if (doubted->insert(player).second)
    WriteLog(Log::Level::Info, "Match",
             "[PVP] Player " + std::to_string(player.number) + " reports more than a hero can do.");
}

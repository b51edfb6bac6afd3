#include "tips.h"

#include "language_manager.h"

QStringList Tips() {
  return {
      Tr("Red ground is about to hurt. Step off it in time!"),
      Tr("Pink on the ground shows where shots will fly."),
      Tr("Your hero attacks without being told. Keep moving!"),
      Tr("Gems give experience. Pick them up before they are far behind you."),
      Tr("Stand beside a chest to open it. Each one costs more gold than the last."),
      Tr("Supply crates hold health, shields and sometimes a magnet."),
      Tr("A magnet fetches what lies around, however far away."),
      Tr("Some skills evolve at their highest level. Their card names the perk they need."),
      Tr("Bring enough gold to the big door, and the boss comes at once."),
      Tr("Beat the final boss to win. Only a victory keeps the gold."),
      Tr("Playing alone, you can get up once after a fall."),
      Tr("Rickety fences give way if you lean on them for a while."),
      Tr("Straw blocks and casks can be pushed aside. Just walk into them."),
      Tr("Playing together, everybody gains from each gem that one of you picks up."),
  };
}

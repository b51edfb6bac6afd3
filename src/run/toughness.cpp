#include "toughness.h"

#include "run_kind.h"
#include "shipped_table.h"

namespace {

const QList<Asset<Toughness>>& Toughnesses() { return ShippedTable<Toughness>("toughness"); }
const ReadAtStart toughnessAtStart([] { Toughnesses(); });

}  // namespace

float Toughness::Of(const Asset<CharacterData>& hero) {
  for (const Asset<Toughness>& one : Toughnesses())
    if (hero && one->hero->characterId == hero->characterId) return runKind->HasBase() ? one->inBase : one->factor;
  return 1;
}

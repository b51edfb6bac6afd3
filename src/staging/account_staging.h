// Commands for what the player owns:
//   wallet GO 24860          so much of a currency
//   own wizard scythe        heroes and things, by the names of their design; as often as they are named
//   wear knight scythe clogs that hero, who may be played next
//   raise scythe 3           all of them, or a hero, or the account: their level
//   upgrade archer 5         all that can be upgraded of a hero, to that step
//   train knight 500 60      experience of a hero, and mastery
//   pieces 1 enredadera 20   of what is collected for a base, by the number of its `PieceKind`
//   won 5000 2               a run on the map of this number, and so many rotten ones are gone: for quests
//   cleared 2                so many maps of the campaign, from the first
//   won-chests 3             opens those of a defence that was won with so many stars
//   luck 0.5                 is each throw of the account's dice from now on
#pragma once
#include <algorithm>

#include "asset.h"

class Driver;

void TeachAccountStaging(Driver& driver);

template <class T> Asset<T> Named(const QList<Asset<T>>& all, const QString& name) {
  const auto found = std::ranges::find(all, name, &Asset<T>::name);
  return found == all.end() ? Asset<T>() : *found;
}

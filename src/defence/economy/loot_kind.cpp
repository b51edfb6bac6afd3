#include "loot_kind.h"

#include <map>

const LootKind& LootKind::Of(DropKind kind) {
  static const std::map<DropKind, LootKind> kinds{
      {DropKind::Yema, {&FigureNamed("Yolk drop"), 1.1f, 0xFFD133, "coin", "gem", .8f}},
      {DropKind::Chatarra, {&FigureNamed("Scrap drop"), 1.1f, 0xB8C2D6, "coin", "coin", .85f}},
      {DropKind::Diamonds, {&FigureNamed("Diamond"), .6f, 0x59D9FF, "diamond", "diamond"}},
      {DropKind::Chest, {&FigureNamed("Bronze chest"), .75f, 0xFFB26B, "diamond", "chest-fall"}},
      {DropKind::Oro, {&FigureNamed("Gold sack"), .8f, 0xFFB326, "coin", "coin"}},
  };
  return kinds.at(kind);
}

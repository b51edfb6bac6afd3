// What a player has for the defence of a base, as its room shows it: tiles, and one thing in full.
#pragma once
#include <QVariantList>

#include "chest_reward.h"
#include "record.h"

struct DefensiveTile {
  Q_GADGET
  FIELD(QString, id)
  FIELD(QString, picture)
  FIELD(int, rarity)     // as `Rarity`
  FIELD(int, level)      // 0: not owned
  FIELD(QString, count)  // of what is still collected: "3/10"
  FIELD(bool, isOwned)
  FIELD(bool, isWorn)
  bool operator==(const DefensiveTile&) const = default;
};

struct DefensiveFact {  // as an `ItemCard` wants it
  Q_GADGET
  FIELD(QString, icon)
  FIELD(QString, name)
  FIELD(QString, value)
  FIELD(QString, gain)  // at the next level
  bool operator==(const DefensiveFact&) const = default;
};

struct DefensiveDetails : DefensiveTile {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, text)
  FIELD(QString, rank)
  FIELD(QVariantList, facts)  // `DefensiveFact`s
  FIELD(int, pieces)
  FIELD(int, needed)  // of them for the next level; 0: there is none
  FIELD(int, gold)    // that it costs
  FIELD(bool, isLook)
  FIELD(bool, takesElements)
  bool operator==(const DefensiveDetails&) const = default;
};

enum class DefensiveTab { Towers, Core, Pets };

// The core itself has its level; its looks only look.
struct DefensiveThing {
  PieceKind kind;
  QString id;
  bool isLook = false;

  bool operator==(const DefensiveThing&) const = default;
};

QList<DefensiveThing> ThingsOf(DefensiveTab tab);
DefensiveTile TileOf(const DefensiveThing& thing);
DefensiveDetails DetailsOf(const DefensiveThing& thing);

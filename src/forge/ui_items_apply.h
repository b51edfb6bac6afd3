// What a hero wears, place by place, and what the player has that fits there: all that `ItemSlots.qml` shows.
#pragma once
#include "character_data.h"
#include "owned_item.h"

// A place for an item or a rune.
struct ItemSlotEntry {
  Q_GADGET
  FIELD(QString, slotName)  // as heroes and items call it
  FIELD(QString, title)
  FIELD(QString, hint)     // picture of what belongs there
  FIELD(QString, picture)  // none: nothing is worn there
  FIELD(int, rarity)       // as `Rarity`
  FIELD(int, level)
  bool operator==(const ItemSlotEntry&) const = default;
};

struct ItemGain {
  Q_GADGET
  FIELD(QString, icon)  // of the stat
  FIELD(QString, text)
  bool operator==(const ItemGain&) const = default;
};

// One of the player's things that could be worn.
struct ItemApplyEntry {
  Q_GADGET
  FIELD(QString, uniqueItemGuid)
  FIELD(QString, title)
  FIELD(QList<ItemGain>, gains)
  FIELD(QString, picture)
  FIELD(int, rarity)
  FIELD(int, level)
  FIELD(bool, isEquipped)
  bool operator==(const ItemApplyEntry&) const = default;
};

namespace UIItemsApply {

inline const QString runeCategoryFilter = "Runes";

QString GainText(StatType stat, float gain);  // +5%; of the time between attacks -0.02s
QString GetSlotDisplayName(const QString& slotId);

// Of all that is owned. Places for runes are only there for who owns one.
QList<ItemSlotEntry> SlotsFor(const CharacterData& hero, const QList<OwnedItem>& owned);

// The best first; what another hero wears isn't offered.
QList<ItemApplyEntry> ItemsFor(const CharacterData& hero, const QString& slotName, const QList<OwnedItem>& owned);

}  // namespace UIItemsApply

// What the staff can give: every kind of thing in the design data, and how long something lasts.
#pragma once
#include "mail.h"

struct ItemGMEntry {
  Q_GADGET
  FIELD(int, place)     // in the catalogue
  FIELD(QString, type)  // "Currency", "Icon", "Frame", "Character" or "InventoryItem", as mails have it
  FIELD(QString, id)
  FIELD(QString, title)
  FIELD(QString, picture)
  FIELD(int, rarity)
  FIELD(bool, canSetAmount)
  FIELD(int, amount, 1)
  FIELD(bool, isChosen)
  bool operator==(const ItemGMEntry&) const = default;

  void SetAmount(const QString& text) { amount = canSetAmount ? std::max(text.toInt(), 1) : 1; }
  MailAttachmentDto ToDto() const { return {type, id, amount}; }
};

QList<ItemGMEntry> GiftCatalogue();

enum class DurationType { Seconds, Minutes, Hours, Days, Months };  // as the fields list them

int ToSeconds(const QString& amount, DurationType unit);  // at least one of them, at most what an int can hold

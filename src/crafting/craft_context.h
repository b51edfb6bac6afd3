// What the rules of the forge know of the account and the design. Make one for each reading of the account.
#pragma once
#include "craft_results.h"
#include "craft_settings.h"
#include "owned_item.h"
#include "player_save.h"
#include "rarity_ladder_data.h"

struct CraftContext {
  QList<OwnedItem> Owned = OwnedItems();
  RarityLadderData Ladder = *RarityLadderData::Singleton;
  CraftSettings Settings = *CraftSettings::Singleton;
  int AccountLevel = PlayerSave::GetAccountLevel();

  const OwnedItem* Find(const QString& guid) const;  // none: it isn't owned
  bool MayBeUsedUp(const OwnedItem& item) const { return !item.worn || Settings.allowEquippedAsSacrifice; }

  // Why these can't be used up, where so many are wanted; empty: they can. One that climbs asks for its own tier.
  QString FaultOf(const QStringList& chosen, int wanted, const OwnedItem* climbing = nullptr) const;

  // Of what was paid to raise them.
  QList<CraftRefund> RefundsOf(const QStringList& guids) const;
};

// In the order in which the forge takes them: those that cost least to lose.
bool IsCheaper(const OwnedItem& item, const OwnedItem& other);

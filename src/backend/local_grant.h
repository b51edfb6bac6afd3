// What was granted here, so that it can be taken back exactly, should the server refuse. What has been earned
// since then stays.
#pragma once
#include "player_save.h"

// Heroes, icons, frames, offers and items that have come since it was made.
class LocalGrant {
 public:
  void Capture();  // after the grant
  void Undo() const;

  bool CompatChanged() const;  // anything but items has come
  const PlayerSave::Owned<PurchasedInventoryItem>& NewInventoryItems() const { return items.added; }

 private:
  // By identity: a second copy of the same item isn't the same.
  template <class T> struct Added {
    PlayerSave::Owned<T> before, added;
    void Capture(const PlayerSave::Owned<T>& now);
    PlayerSave::Owned<T> Without(const PlayerSave::Owned<T>& now) const;
  };

  Added<PurchasedCharacter> characters{PlayerSave::GetCharacters(), {}};
  Added<PurchasedIcon> icons{PlayerSave::GetIcons(), {}};
  Added<PurchasedFrame> frames{PlayerSave::GetFrames(), {}};
  Added<PurchasedShopItem> offers{PlayerSave::GetShopItems(), {}};
  Added<PurchasedInventoryItem> items{PlayerSave::GetInventoryItems(), {}};
};

class LocalCurrencyGrant {
 public:
  QMap<QString, int> Deltas;  // what has really come, by currency

  void Earn(const QString& currencyKey, int amount);
  void Undo() const;
};

class LocalExpGrant {
 public:
  void AddAccount(int exp);
  void AddCharacter(int characterId, int exp);  // nothing for an unknown hero
  void AddMastery(int characterId, int exp);
  void AddPass(int xp);
  void Undo() const;
  bool Any() const;

  struct Progress {
    int level = 0, exp = 0;
  };

 private:
  struct Gain {
    bool changed = false;
    int characterId = 0;
    Progress before, after;
  };

  Gain account, character, mastery, pass;
};

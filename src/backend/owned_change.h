// Which heroes, icons, frames, offers and items have come and gone since it was made, so that exactly that can be
// taken back.
#pragma once
#include "player_save.h"

class OwnedChange {
  // By identity: a second copy of the same thing isn't the same.
  template <class T> struct Things {
    PlayerSave::Owned<T> before, added = {}, removed = {};
    void Capture(const PlayerSave::Owned<T>& now);
    PlayerSave::Owned<T> Undone(PlayerSave::Owned<T> now) const;
  };

 public:
  void Capture();  // after the change
  void Undo() const;

  Things<PurchasedCharacter> characters{PlayerSave::GetCharacters()};
  Things<PurchasedIcon> icons{PlayerSave::GetIcons()};
  Things<PurchasedFrame> frames{PlayerSave::GetFrames()};
  Things<PurchasedShopItem> offers{PlayerSave::GetShopItems()};
  Things<PurchasedInventoryItem> items{PlayerSave::GetInventoryItems()};
};

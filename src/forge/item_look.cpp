#include "item_look.h"

#include <QMetaEnum>

#include "currency_names.h"
#include "game_instance.h"
#include "monetization_manager.h"
#include "rarity_frame_resolver.h"

namespace {

PictureName FrameOf(Rarity rarity) {
  return {{"skin/card-" + QString(QMetaEnum::fromType<Rarity>().valueToKey(int(rarity))).toLower()}};
}

}  // namespace

ItemLook LookOf(const InventoryItem& item, const Asset<RarityTierData>& tier) {
  ItemLook look{.name = item.GetDisplayTitle(), .picture = item.itemIcon.name, .rarity = int(item.rarity)};
  if (!tier) return look;
  look.rarity = int(tier->legacyRarity);
  look.rank = tier->GetDisplayName();
  if (tier->mapsLegacyRarity) return look;
  const RarityFrame frame = RarityFrameResolver::Resolve(tier, item.rarity, FrameOf);
  look.frame = frame.picture.name.section('/', -1);
  look.rankColor = tier->tierColor;
  if (frame.isTinted) look.rim = tier->tierColor;
  return look;
}

ItemLook LookOf(const QString& currencyId, int amount) {
  return {.name = CurrencyNameFor(amount, currencyId),
          .picture = MonetizationManager::GetCurrencyIcon(currencyId).name,
          .rarity = int(Rarity::Uncommon)};
}

ItemTileData TileOf(const OwnedItem& item) {
  ItemTileData tile;
  static_cast<ItemLook&>(tile) = LookOf(*item.design, item.tier);
  tile.id = item.Guid();
  tile.level = item.level;
  tile.equipped = item.equippedIn.has_value();
  return tile;
}

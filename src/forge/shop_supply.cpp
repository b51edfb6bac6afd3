#include "shop_supply.h"

#include "craft_recipe_rules.h"
#include "game_instance.h"

namespace {

Asset<ShopItem> OfferOf(const RecipeItemInput& wanted, const RarityLadderData& ladder) {
  const auto fits = [&](const Asset<InventoryItem>& item) {
    return CraftRecipeRules::Fits(item->itemId, ladder.GetTierByLegacyRarity(item->rarity), wanted, ladder);
  };
  for (const Asset<ShopItem>& offer : GameInstance::Singleton->shopData)
    if (offer->isRepeatable && std::ranges::any_of(offer->inventoryItems, fits)) return offer;
  return {};
}

}  // namespace

bool ShopSupply::Has(const RecipeItemInput& wanted, const RarityLadderData& ladder) {
  return bool(OfferOf(wanted, ladder));
}

bool ShopSupply::HasAll(const QList<RecipeItemInput>& wanted, const RarityLadderData& ladder) {
  return !wanted.isEmpty() &&
         std::ranges::all_of(wanted, [&](const RecipeItemInput& one) { return Has(one, ladder); });
}

QString ShopSupply::ShelfOf(const QList<RecipeItemInput>& wanted, const RarityLadderData& ladder) {
  for (const RecipeItemInput& one : wanted)
    if (const Asset<ShopItem> offer = OfferOf(one, ladder)) return offer->inventoryItems.front()->slot;
  return "";
}

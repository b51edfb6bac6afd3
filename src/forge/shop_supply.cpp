#include "shop_supply.h"

#include "craft_recipe_rules.h"
#include "game_instance.h"

bool ShopSupply::Has(const RecipeItemInput& wanted, const RarityLadderData& ladder) {
  const auto fits = [&](const Asset<InventoryItem>& item) {
    return CraftRecipeRules::Fits(item->itemId, ladder.GetTierByLegacyRarity(item->rarity), wanted, ladder);
  };
  return std::ranges::any_of(GameInstance::Singleton->shopData, [&](const Asset<ShopItem>& offer) {
    return offer->isRepeatable && std::ranges::any_of(offer->inventoryItems, fits);
  });
}

bool ShopSupply::HasAll(const QList<RecipeItemInput>& wanted, const RarityLadderData& ladder) {
  return !wanted.isEmpty() &&
         std::ranges::all_of(wanted, [&](const RecipeItemInput& one) { return Has(one, ladder); });
}

#include "pet_rules.h"

const PetDefinition* PetRules::Find(std::string_view id) {
  const auto found = std::ranges::find(All, id, &PetDefinition::id);
  return found == All.end() ? nullptr : &*found;
}

float PetRules::Health(const PetDefinition& pet, int level) {
  return pet.baseHealth * (1 + HealthPerLevel * float(RarityRules::ClampLevel(level) - 1));
}

float PetRules::Damage(const PetDefinition& pet, int level) {
  return RarityRules::Damage(pet.rarity, level) * pet.damageFactor;
}

float PetRules::Heal(const PetDefinition& pet, float heroMaxHealth, int level) {
  return std::max(0.f, pet.healShare) * heroMaxHealth * RarityRules::StatMultiplier(level);
}

std::string_view PetRules::Next(std::string_view current, const std::function<bool(std::string_view)>& isOwned) {
  const PetDefinition* pet = Find(current);
  const std::size_t first = pet ? std::size_t(pet - All.data()) + 1 : 0;
  for (std::size_t i = 0; i < All.size(); ++i)
    if (const std::string_view id = All[(first + i) % All.size()].id; isOwned(id)) return id;
  return current;
}

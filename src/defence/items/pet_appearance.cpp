#include "pet_appearance.h"

#include "language_manager.h"

PetAppearance AppearanceOf(const PetDefinition& pet) {
  if (pet.id == "caballero_hielo")
    return {.figure = "Ice knight",
            .model = "IceKnight",
            .hitEffect = "tower_ice_hit",
            .name = Tr("Ice knight"),
            .text = Tr("Comes along, collects loot and attacks. Each blow slows.")};
  if (pet.id == "caballero_huevote")
    return {.figure = "Huevote",
            .model = "Huevote",
            .hitEffect = "tower_spark_hit",
            .name = Tr("Sir Huevote"),
            .text = Tr("Comes along, heals the hero, collects loot and attacks from afar.")};
  throw std::logic_error("the pet " + std::string(pet.id) + " has no appearance");
}

#include "pet_look.h"

#include "language_manager.h"

PetLook LookOf(const PetDefinition& pet) {
  if (pet.id == "caballero_hielo")
    return {.figure = "Ice knight",
            .model = "IceKnight",
            .hit = "tower_ice_hit",
            .name = Tr("Ice knight"),
            .text = Tr("He was only supposed to spend one night in the fridge.")};
  if (pet.id == "caballero_huevote")
    return {.figure = "Huevote",
            .model = "Huevote",
            .hit = "tower_spark_hit",
            .name = Tr("Sir Huevote"),
            .text = Tr("Wears his own shell and fights with breakfast.")};
  throw std::logic_error("nobody knows how the pet " + std::string(pet.id) + " looks");
}

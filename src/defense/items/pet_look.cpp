#include "pet_look.h"

#include "language_manager.h"

PetLook LookOf(const PetDefinition& pet) {
  if (pet.id == "caballero_hielo")
    return {"Ice knight", Tr("Ice knight"), Tr("He was only supposed to spend one night in the fridge.")};
  return {"Huevote", Tr("Sir Huevote"), Tr("Wears his own shell and fights with breakfast.")};
}

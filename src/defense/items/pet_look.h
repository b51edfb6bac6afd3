// How players see a pet, and what they read of it.
#pragma once
#include <QString>

#include "pet_rules.h"

struct PetLook {
  QString figure, name, text;
};
PetLook LookOf(const PetDefinition& pet);

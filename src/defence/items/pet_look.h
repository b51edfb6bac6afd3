// How players see a pet, and what they read of it.
#pragma once
#include <QString>

#include "pet_rules.h"

struct PetLook {
  QString figure;
  QString model;  // the same as it moves: data/models.json
  QString hit;    // the effect where it strikes
  QString name, text;
};
PetLook LookOf(const PetDefinition& pet);

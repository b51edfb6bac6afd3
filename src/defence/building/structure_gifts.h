// What the gifts of a run make of a building's numbers.
#pragma once
#include "structure_definition.h"

float GiftFor(const StructureDefinition& what, StructureStat stat);  // by which the number is multiplied

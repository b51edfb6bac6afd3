// Factor by which the current run changes a stat of its buildings.
#pragma once
#include "structure_definition.h"

float RunBonusFactor(const StructureDefinition& structure, StructureStat stat);

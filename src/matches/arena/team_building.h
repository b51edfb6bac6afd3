// What stands in an arena for a team and can be broken. All peers share it.
#pragma once
#include <QString>

#include "template.h"

// The parts that all have. A round one, with so many metres to its edge.
void AssembleBuilding(GameObject& object, const QString& thing, float radius);

extern const Template vaultTemplate;

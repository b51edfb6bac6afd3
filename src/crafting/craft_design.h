// The design data of the forge: tiers, settings, recipes. Throws an error that names every fault in the files.
#pragma once
#include "design_data.h"

const DesignData& CraftDesign();

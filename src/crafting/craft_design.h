// The design data of the forge: tiers, settings, recipes. Throws an error that names every fault in the files.
#pragma once
#include "design_data.h"

const DesignData& CraftDesign();
std::unique_ptr<const DesignData> LoadCraftDesign(const QString& folder);  // of others, with the shipped items

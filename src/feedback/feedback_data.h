// The design data of this module: effects, and how much one feels of hits.
#pragma once
#include "design_data.h"

const DesignData& ShippedFeedback();

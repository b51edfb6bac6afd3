#pragma once
// Precompiled header of this module and its tests.
#include <algorithm>
#include <cmath>
#include <map>

#include "figures.h"
#include "mesh_primitives.h"
#include "model.h"
#include "palette.h"
#include "render_list.h"

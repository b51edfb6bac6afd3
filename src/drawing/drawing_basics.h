#pragma once
// What many files include from here on: read once for all of them.
#include <algorithm>
#include <cmath>
#include <map>

#include "figures.h"
#include "makers.h"
#include "model.h"
#include "palette.h"
#include "picture.h"

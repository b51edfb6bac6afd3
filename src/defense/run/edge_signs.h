// Signs at the edges of the picture: from where those come whom one can't see yet.
#pragma once
#include "base_hud.h"

QList<EdgeSign> SignsOfAttackers();

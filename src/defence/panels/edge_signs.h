// Signs at the edges of the picture: what is in trouble out of sight, and from where those come whom one can't see
// yet.
#pragma once
#include "base_hud.h"

QList<EdgeSign> SignsOfNight();

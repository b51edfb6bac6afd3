#include "mover.h"

#include "game.h"

void Mover::Move(Vector3 by) { object().MoveTo(object().Position() + by); }

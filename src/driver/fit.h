// Whether what is on the glass fits eyes and thumbs.
#pragma once
#include <QStringList>

#include "game_window.h"

// Words that are cut or too small to read, buttons that are too low for a thumb, that lie outside, or that take
// the presses of a neighbour: a sentence for each. `dots` are window pixels in a millimetre.
QStringList Misfits(const GameWindow& window, double dots);

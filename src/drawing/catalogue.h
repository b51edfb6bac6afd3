// Every figure of the game by its name, ready to be drawn.
#pragma once
#include <QStringList>

#include "figure.h"

const Figure& FigureNamed(const QString& name);  // throws for a name that nobody has
QStringList FigureNames();

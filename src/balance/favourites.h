// Who lives longer holds more cards, so the wins of those who hold one say little about it. Instead each run is
// dealt some before it begins, which the bot takes whenever he can, and they are judged by it whether they came or
// not.
#pragma once
#include <QStringList>

#include "character_data.h"

// A skill perk, a stat perk and two of the hero's own skills, by their names. Turns that follow each other go
// through each pack once before it is shuffled anew.
QStringList DealFavourites(const CharacterData& hero, int turn);

// So many of a pack, in the same way. Two packs don't keep step with each other.
QStringList Deal(QStringList pack, int count, const CharacterData& hero, int turn);

// Bots collect nothing. Where players rise, bots keep up with them, and learn a perk with each level.
#pragma once

class CharacterEntity;

void RaiseBots();

// Copies know how much health a bot has, and no other number that he has learnt. So who takes him over makes him
// anew from what the match remembers of him.
void RecallLessons(CharacterEntity& bot);

// Bots collect nothing. Where players rise, bots keep up with them, and learn a perk with each level.
#pragma once
#include "ref.h"

class CharacterEntity;

void RaiseBots();
void LearnByChance(const Ref<CharacterEntity>& bot);  // one perk, by the master

// Copies know how much health a bot has, and no other number that he has learnt. So who takes him over makes him
// anew from what the match remembers of him.
void RecallLessons(CharacterEntity& bot);

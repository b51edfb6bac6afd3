// Who hurt whom (event_bus.h), for those who keep statistics. A cause is the name of a piece of design data: a
// skill, a perk, a summon, a monster.
#pragma once
#include <QString>

struct DamageDealtEvent {
  QString cause;
  float amount = 0;  // that its victim had to lose
};

struct HeroStruckEvent {  // comes before he suffers it, and also if he doesn't
  QString cause;
};

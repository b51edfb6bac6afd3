// What playing together costs: the players' lines, the master's game, and the relay.
#include <initializer_list>

#include "scenarios.h"

int main() {
  for (const int creatures : {50, 200, 1000}) MeasureCreatures(creatures);
  for (const int sessions : {100, 1000}) MeasureSessions(sessions);
}

// Bots collect nothing. Where players rise, bots keep up with them, and learn a perk with each level.
#pragma once

void RaiseBots();

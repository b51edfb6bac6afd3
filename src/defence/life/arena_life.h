// What makes each map of the campaign a place of its own, besides its scenery.
#pragma once

class IncubatorCore;

void DressCore(IncubatorCore& core, int map);  // in the look that the player has chosen, or in that of the map

// Bushes and mist where monsters come from, torches that are lit by night, buildings that fall down.
void BringToLife(int map);

// What makes each map of the campaign a place of its own, besides its scenery.
#pragma once

class IncubatorCore;

void DressCore(IncubatorCore& core);  // on every map in the look that its room shows as worn

// Bushes and mist where monsters come from, torches that are lit by night, buildings that fall down.
void BringToLife(int map);

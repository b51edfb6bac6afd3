// Visual details of the campaign maps, besides their scenery.
#pragma once

class IncubatorCore;

void ApplyCoreSkin(IncubatorCore& core);  // gives the core its equipped skin, on every map

// Adds bushes and mist where monsters appear, lights torches at night, and lets destroyed buildings collapse.
void AddMapDetails(int mapIndex);

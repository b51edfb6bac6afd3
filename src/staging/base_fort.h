// A whole base at once and its besiegers, for pictures and for measuring.
#pragma once

void BuildFort(float open);                                   // degrees of its wall that are gates, to both sides
void Besiege(int count, float from = 0, float spread = 360);  // degrees, clockwise from the back

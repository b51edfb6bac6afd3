// Builds a complete base at once and sends monsters at it, for scripts and benchmarks.
#pragma once

// `totalGateDegrees`: angle of both gates together, rounded to whole pieces of the wall.
void BuildFort(float totalGateDegrees);
// `directionDegrees`: 0 is the back of the map, 90 the right.
void SpawnBesiegers(int count, float directionDegrees = 0, float spreadDegrees = 360);

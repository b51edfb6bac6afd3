#pragma once

void MeasureCreatures(int creatures);
void MeasureSessions(int sessions);

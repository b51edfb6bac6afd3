// What is painted over the plain colours of the ground. Each does the brush's rows alone, and they fit together.
// What grows is drawn as the camera sees it, with its tip towards the back.
#pragma once
#include "ground_brush.h"
#include "ground_survey.h"

void LayStones(GroundBrush& brush, const GroundSurvey& survey);   // paving, courts, the boards round beds
void GrowPlants(GroundBrush& brush, const GroundSurvey& survey);  // grass, flowers, corn, and ripples
void CrackIce(GroundBrush& brush, const GroundSurvey& survey);
void RaiseLedges(GroundBrush& brush, const GroundSurvey& survey);
void DropLitter(GroundBrush& brush, const GroundSurvey& survey);

void PaintPebble(GroundBrush& brush, GroundBrush::Point at, float radius, Colour colour);

// Paints the ground with all that lies on it, as many rows at a time as one wants: the whole painting is the
// largest piece of the game's memory, and needn't be there beside the texture that it is for.
//   const GroundPainter painter(plan);                   // surveys it, which takes a while
//   const QImage upperHalf = painter.Paint(0, painter.size.height() / 2);
#pragma once
#include <memory>

#include "ground_survey.h"

class GroundPainter {
  const std::shared_ptr<const GroundPlan> plan;
  const GroundSurvey survey;
  const float pixelsPerMetre;

 public:
  explicit GroundPainter(std::shared_ptr<const GroundPlan> plan);

  QImage Paint(int top, int rows) const;

  const QSize size;  // of the whole painting
};

#include <gtest/gtest.h>

#include <QStringList>

#include "ground_details.h"

// However many cores a machine has.
TEST(GroundTest, StripsThatArePaintedApartFitTogether) {
  constexpr int side = 16, pixelsPerMetre = 12, rows = side * pixelsPerMetre;
  GroundPlan plan;
  plan.width = plan.depth = side;
  plan.paths = {{{{0, -8}, {0, 8}}, 2}};
  plan.waters = {{{{5, 5}}, 3}};
  plan.courts = {{{{-4, 5}}, 4}};
  plan.meadows = {{{{5, 0}}, 4}};
  plan.beds = {{3, -7, 4, 3}};
  plan.fields = {{-7, -7, 4, 5}};
  plan.ices = {{{{-5, -2}}, 4}};
  plan.ledges = {{{{-7, 1}, {2, 2}, {7, 1}}, 1}};
  plan.paved = .7f;
  for (const QString& what : LitterNames())
    plan.litter.push_back({what, {-3, double(plan.litter.size()) - 6}, 1.5f, {0xFF8040, .5f}});
  const GroundSurvey survey(plan, 4);
  const auto paint = [&](int strip) {
    QImage image(rows, rows, QImage::Format_RGBA8888_Premultiplied);
    image.fill(Qt::darkGreen);
    for (int first = 0; first < rows; first += strip) {
      GroundBrush brush = GroundBrush(image, pixelsPerMetre).Rows(first, first + strip);
      for (const auto layer : {LayStones, CrackIce, GrowPlants, RaiseLedges, DropLitter}) layer(brush, survey);
    }
    return image;
  };
  const QImage whole = paint(rows);
  EXPECT_NE(whole.pixelColor(rows / 2, rows / 2), whole.pixelColor(rows / 8, rows * 3 / 4));
  EXPECT_TRUE(whole == paint(4));
}

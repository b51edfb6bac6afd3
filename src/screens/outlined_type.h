// How all thick type of the game is painted: light letters on a dark rim that is heavier at the foot. The rim
// grows out of the painted letters, which takes a tenth of the time of stroking their shapes.
#pragma once
#include <QColor>
#include <QImage>
#include <QPainterPath>
#include <QTransform>

struct OutlinedType {
  QColor color, ink;
  qreal size, density;  // units; pixels for a unit

  qreal Rim() const { return std::max(leastRim, rim * size) * density; }  // pixels round a letter
  qreal Drop() const { return drop * density; }                           // that it goes on below

  // `place` leads from the shapes to the pixels of a picture of this size.
  QImage Paint(const QPainterPath& shapes, const QTransform& place, QSize picture) const;

 private:
  static constexpr qreal rim = .07, leastRim = 1.5;  // of the size; units
  static constexpr qreal drop = 1.5;                 // units
};

QImage PaintPlainType(const QPainterPath& shapes, const QTransform& place, QSize picture, QColor color);

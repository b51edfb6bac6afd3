#include "arc_item.h"

#include <QSGGeometryNode>
#include <QSGVertexColorMaterial>
#include <QtMath>

namespace {

constexpr int steps = 40;      // along it, however long it is
constexpr int rims = 4;        // across it: clear, full, full, clear
constexpr float softEdge = 1;  // units

QSGGeometryNode* MakeNode() {
  auto* geometry =
      new QSGGeometry(QSGGeometry::defaultAttributes_ColoredPoint2D(), (steps + 1) * rims, steps * (rims - 1) * 6);
  geometry->setDrawingMode(QSGGeometry::DrawTriangles);
  quint16* index = geometry->indexDataAsUShort();
  for (int step = 0; step < steps; ++step) {
    for (int rim = 0; rim < rims - 1; ++rim) {
      for (const int corner : {0, 1, rims, 1, rims + 1, rims}) *index++ = quint16(step * rims + rim + corner);
    }
  }
  auto* node = new QSGGeometryNode;
  node->setGeometry(geometry);
  node->setMaterial(new QSGVertexColorMaterial);
  node->setFlags(QSGNode::OwnsGeometry | QSGNode::OwnsMaterial);
  return node;
}

}  // namespace

ArcItem::ArcItem() {
  setFlag(ItemHasContents);
  connect(this, &ArcItem::changed, this, &QQuickItem::update);
  connect(this, &QQuickItem::widthChanged, this, &QQuickItem::update);
}

QSGNode* ArcItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
  QSGGeometryNode* node = old ? static_cast<QSGGeometryNode*>(old) : MakeNode();
  const float outer = float(width()) / 2, inner = outer - float(thickness);
  const float radii[rims] = {inner - softEdge / 2, inner + softEdge / 2, outer - softEdge / 2,
                             outer + softEdge / 2};
  QSGGeometry::ColoredPoint2D* vertex = node->geometry()->vertexDataAsColoredPoint2D();
  for (int step = 0; step <= steps; ++step) {
    const float angle = float(qDegreesToRadians(start + span * step / steps));
    for (int rim = 0; rim < rims; ++rim) {
      const QRgb paint = rim == 0 || rim == rims - 1 ? 0 : qPremultiply(color.rgba());
      vertex++->set(outer + radii[rim] * std::sin(angle), outer - radii[rim] * std::cos(angle), uchar(qRed(paint)),
                    uchar(qGreen(paint)), uchar(qBlue(paint)), uchar(qAlpha(paint)));
    }
  }
  node->markDirty(QSGNode::DirtyGeometry);
  return node;
}

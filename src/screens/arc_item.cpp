#include "arc_item.h"

#include <QSGGeometryNode>
#include <QSGVertexColorMaterial>
#include <QtMath>

namespace {

constexpr qreal longestStep = 12;  // degrees
constexpr int rims = 4;            // vertices across the ring: transparent, colored, colored, transparent
constexpr float softEdge = 1;      // units

QSGGeometryNode* MakeNode() {
  auto* node = new QSGGeometryNode;
  node->setGeometry(new QSGGeometry(QSGGeometry::defaultAttributes_ColoredPoint2D(), 0));
  node->geometry()->setDrawingMode(QSGGeometry::DrawTriangles);
  node->setMaterial(new QSGVertexColorMaterial);
  node->setFlags(QSGNode::OwnsGeometry | QSGNode::OwnsMaterial);
  return node;
}

void FillIndices(QSGGeometry& geometry, int steps, int firstRim) {
  geometry.allocate((steps + 1) * rims, steps * (rims - 1 - firstRim) * 6);
  quint16* index = geometry.indexDataAsUShort();
  for (int step = 0; step < steps; ++step) {
    for (int rim = firstRim; rim < rims - 1; ++rim) {
      for (const int vertex : {0, 1, rims, 1, rims + 1, rims}) *index++ = quint16(step * rims + rim + vertex);
    }
  }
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
  const int steps = int(std::ceil(qBound(1., std::abs(span), 360.) / longestStep));
  FillIndices(*node->geometry(), steps, inner > 0 ? 0 : 1);  // a disc has no inner edge
  QSGGeometry::ColoredPoint2D* vertex = node->geometry()->vertexDataAsColoredPoint2D();
  for (int step = 0; step <= steps; ++step) {
    const float angle = float(qDegreesToRadians(start + span * step / steps));
    for (int rim = 0; rim < rims; ++rim) {
      const QRgb vertexColor = rim == 0 || rim == rims - 1 ? 0 : qPremultiply(color.rgba());
      vertex++->set(outer + radii[rim] * std::sin(angle), outer - radii[rim] * std::cos(angle),
                    uchar(qRed(vertexColor)), uchar(qGreen(vertexColor)), uchar(qBlue(vertexColor)),
                    uchar(qAlpha(vertexColor)));
    }
  }
  node->markDirty(QSGNode::DirtyGeometry);
  return node;
}

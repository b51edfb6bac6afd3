// A short text in bold type. It is painted once into an image in the atlas of the icons, so that many texts can be
// drawn in one batch. Recently shown texts are cached. The whole text shrinks if a line, or a word that can't
// wrap, is too wide for the item. In QML use the kit's `GameText`, which has the game's look, or `NameText` for
// names of any length.
#pragma once
#include <QColor>
#include <QGlyphRun>
#include <QPainterPath>
#include <QQuickItem>

class TextItem : public QQuickItem {
  Q_OBJECT
  Q_PROPERTY(QString text MEMBER text NOTIFY textChanged)
  Q_PROPERTY(QString family MEMBER family NOTIFY styleChanged)
  Q_PROPERTY(int weight MEMBER weight NOTIFY styleChanged)
  Q_PROPERTY(qreal size MEMBER size NOTIFY styleChanged)
  Q_PROPERTY(qreal density MEMBER density NOTIFY styleChanged)  // pixels per unit
  Q_PROPERTY(QColor color MEMBER color NOTIFY styleChanged)
  Q_PROPERTY(QColor ink MEMBER ink NOTIFY styleChanged)
  Q_PROPERTY(bool outlined MEMBER outlined NOTIFY styleChanged)
  Q_PROPERTY(int align MEMBER align NOTIFY styleChanged)  // such as Text.AlignHCenter
  Q_PROPERTY(bool wrap MEMBER wrap NOTIFY styleChanged)
  Q_PROPERTY(int maxLines MEMBER maxLines NOTIFY styleChanged)  // a longer text usually ends with "…"; 0: no limit
  Q_PROPERTY(qreal minSize MEMBER minSize NOTIFY styleChanged)  // unwrapped text shrinks to this size, then is cut
  Q_PROPERTY(qreal shownSize READ ShownSize)                    // size after shrinking
  Q_PROPERTY(bool isCut MEMBER isCut)                           // too long, so it usually ends with "…"

 public:
  TextItem();

 signals:
  void textChanged();
  void styleChanged();

 protected:
  void componentComplete() override;
  void geometryChange(const QRectF& now, const QRectF& before) override;
  QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

 private:
  void UpdateLayout();
  qreal LeftMargin(qreal freeWidth) const;  // how much of `freeWidth` lies to the left of the text
  qreal ShapeScale() const;                 // units per step of `shapes`
  qreal ShownSize() const;

  QString text, family;
  int weight = QFont::Black, align = Qt::AlignLeft;
  qreal size = 24, density = 1;
  QColor color = Qt::white, ink = Qt::black;
  bool outlined = true, wrap = false;
  int maxLines = 0;
  qreal minSize = 0;

  QPainterPath shapes;           // glyph outlines, 100 steps per em; y = 0 is the vertical center
  QList<QGlyphRun> colorGlyphs;  // glyphs without outlines, such as emoji, which have their own colors
  qreal widestLine = 0;          // width of the widest line, in steps
  bool isCut = false;
};

// A number that changes all the time, put together from outlined digits that were painted once: a new value costs
// a few corners, where other type would be drawn anew. The kit's `Numeral` gives it the game's look.
// It knows digits and  , . : / + - x %  and leaves a gap for anything else.
#pragma once
#include <QColor>
#include <QQuickItem>
#include <memory>

struct PaintedDigits;

class NumeralItem : public QQuickItem {
  Q_OBJECT
  Q_PROPERTY(QString text MEMBER text NOTIFY textChanged)
  Q_PROPERTY(QString family MEMBER family NOTIFY lookChanged)
  Q_PROPERTY(int size MEMBER size NOTIFY lookChanged)
  Q_PROPERTY(qreal density MEMBER density NOTIFY lookChanged)  // pixels for a unit
  Q_PROPERTY(QColor color MEMBER color NOTIFY lookChanged)
  Q_PROPERTY(QColor ink MEMBER ink NOTIFY lookChanged)

 public:
  NumeralItem();

 signals:
  void textChanged();
  void lookChanged();

 protected:
  void componentComplete() override;
  QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

 private:
  void Paint();
  void Measure();

  QString text, family;
  int size = 24;
  qreal density = 1;
  QColor color = Qt::white, ink = Qt::black;
  std::shared_ptr<const PaintedDigits> digits;  // shared by all numbers of this look
};

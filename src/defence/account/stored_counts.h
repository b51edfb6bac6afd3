// Numbers by name, in one stored text such as "1:lanzahuevos=12;0:7=3". What can't be read is left out, and so is
// what has come to nothing.
#pragma once
#include <QList>
#include <QString>

class StoredCounts {
 public:
  // `between` name and number, and `after` each of them.
  explicit StoredCounts(const QString& text, QChar between = '=', QChar after = ';');

  int Of(const QString& name) const;
  void Set(const QString& name, int count);
  QString Text() const;

 private:
  struct Count {
    QString name;
    int count;
  };

  QList<Count> counts;  // in the order in which they came
  const QChar between, after;
};

#include "stored_counts.h"

#include <QStringList>
#include <algorithm>

StoredCounts::StoredCounts(const QString& text, QChar nameSeparator, QChar entrySeparator)
    : nameSeparator(nameSeparator), entrySeparator(entrySeparator) {
  for (const QString& part : text.split(entrySeparator, Qt::SkipEmptyParts)) {
    const auto separatorIndex = part.lastIndexOf(nameSeparator);
    bool isNumber = false;
    const int count = part.mid(separatorIndex + 1).toInt(&isNumber);
    const QString name = part.left(std::max<qsizetype>(separatorIndex, 0)).trimmed();
    if (isNumber && !name.isEmpty()) Set(name, std::max(count, 0));
  }
}

int StoredCounts::Of(const QString& name) const {
  const auto found = std::ranges::find(counts, name, &Count::name);
  return found == counts.end() ? 0 : found->count;
}

void StoredCounts::Set(const QString& name, int count) {
  const auto found = std::ranges::find(counts, name, &Count::name);
  if (found == counts.end()) {
    counts << Count{name, count};
  } else {
    found->count = count;
  }
}

QString StoredCounts::Text() const {
  QStringList parts;
  for (const Count& one : counts)
    if (one.count > 0) parts << one.name + nameSeparator + QString::number(one.count);
  return parts.join(entrySeparator);
}

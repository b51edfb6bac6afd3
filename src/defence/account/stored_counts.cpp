#include "stored_counts.h"

#include <QStringList>
#include <algorithm>

StoredCounts::StoredCounts(const QString& text, QChar between, QChar after) : between(between), after(after) {
  for (const QString& part : text.split(after, Qt::SkipEmptyParts)) {
    const auto middle = part.lastIndexOf(between);
    bool isNumber = false;
    const int count = part.mid(middle + 1).toInt(&isNumber);
    const QString name = part.left(std::max<qsizetype>(middle, 0)).trimmed();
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
    if (one.count > 0) parts << one.name + between + QString::number(one.count);
  return parts.join(after);
}

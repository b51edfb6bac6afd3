#include "dates.h"

#include <QTimeZone>

namespace {

const QDate firstDay(1, 1, 1);
constexpr qint64 ticksPerMs = 10'000, msPerDay = 86'400'000;

}  // namespace

QString DayText(const QDate& day) { return day.toString("yyyy-MM-dd"); }
QString DateTimeText(const QDateTime& time) { return time.toString("yyyy-MM-dd HH:mm:ss"); }
QString UtcText(const QDateTime& time) { return time.toUTC().toString("yyyy-MM-ddTHH:mm:ss.zzz0000Z"); }

QDate DayFromText(const QString& text) { return QDate::fromString(text.left(10), Qt::ISODate); }

QDateTime UtcFromText(const QString& text) {
  const QString trimmed = text.trimmed();
  if (trimmed.size() == 10) return DayFromText(trimmed).startOfDay(Qt::UTC);
  QDateTime time = QDateTime::fromString(trimmed, Qt::ISODateWithMs);
  if (time.timeSpec() == Qt::LocalTime) time.setTimeSpec(Qt::UTC);
  return time.toUTC();
}

qint64 TicksOf(const QDateTime& time) {
  if (!time.isValid()) return 0;
  return (firstDay.daysTo(time.date()) * msPerDay + time.time().msecsSinceStartOfDay()) * ticksPerMs;
}

QDateTime TimeFromTicks(qint64 ticks) {
  if (ticks <= 0) return {};
  const qint64 ms = ticks / ticksPerMs;
  return {firstDay.addDays(ms / msPerDay), QTime::fromMSecsSinceStartOfDay(int(ms % msPerDay)), Qt::UTC};
}

// Dates as they are stored and sent. No date is an invalid one. What is read is in UTC: the device's own clock may
// leave out an hour, and with it a date.
#pragma once
#include <QDateTime>
#include <QString>
#include <functional>

#include "per_game.h"

struct Calendar {
  std::function<QDateTime()> now = QDateTime::currentDateTimeUtc;  // can be set, as tests do
};
inline const PerGame<Calendar> calendar;

QString DayText(const QDate& day);          // 2026-03-09
QString MinuteText(const QDateTime& time);  // 2026-03-09 17:05:00
QString UtcText(const QDateTime& time);     // 2026-03-09T17:05:00.0000000Z; converted from its own zone

QDate DayFromText(const QString& text);      // the day of any of these
QDateTime UtcFromText(const QString& text);  // any of these; without a zone it is UTC

qint64 TicksOf(const QDateTime& time);  // of 100 ns since the year 1, in its own zone; 0 for no date
QDateTime TimeFromTicks(qint64 ticks);

// Kills and deaths of a match, by nickname. Every peer records what is announced; it is emptied when the scene of
// a match begins, and read by its result.
#pragma once
#include <QList>
#include <QString>
#include <optional>

class PvpScoreTally {
 public:
  struct Entry {
    QString nick;
    QString icon = {};  // a figure
    int kills = 0, deaths = 0;
  };

  static void Reset();
  static void RecordKill(const QString& killerIcon, const QString& killerNick, const QString& victimIcon,
                         const QString& victimNick);
  static std::optional<Entry> Find(const QString& nick);
  static std::optional<Entry> Mvp();     // the most kills, then the fewest deaths, then who was named first
  static const QList<Entry>& Entries();  // as they were first named
};

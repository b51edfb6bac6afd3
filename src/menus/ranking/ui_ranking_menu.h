// The best players and guilds, and one of them in full. The player's own row is always in sight.
#pragma once
#include "ranking_cache.h"
#include "room.h"

struct RankingEntry {
  Q_GADGET
  FIELD(QString, key)
  FIELD(int, place)  // 0: it isn't known
  FIELD(QString, name)
  FIELD(QString, icon)
  FIELD(QString, frame)  // none for guilds
  FIELD(int, level)
  FIELD(QString, line)  // below the name
  FIELD(QString, value)
  FIELD(QString, caption)  // of the value
  FIELD(bool, isOwn)
  FIELD(QString, figure)  // of the favourite hero; a guild has none
  bool operator==(const RankingEntry&) const = default;
};

struct RankingFigure {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(QString, name)
  FIELD(QString, value)
  bool operator==(const RankingFigure&) const = default;
};

class UIRankingMenu : public Room {
  Q_OBJECT
  SHOWN(bool, showsGuilds)
  SHOWN(QVariantList, kinds)  // none without a server
  SHOWN(QString, state)       // "list", "loading", "empty", "error" or "offline"
  SHOWN(QString, order)       // by what they are ranked
  SHOWN(QString, updated)     // how long ago
  SHOWN(int, wait)            // s until it can be asked anew
  SHOWN(bool, isFetching)
  SHOWN(RankingEntry, own)  // the player himself, for when his row isn't in the list
  SHOWN(RankingEntry, chosen)
  ROWS(RankingEntry, entries, key)
  ROWS(RankingFigure, figures)

 public:
  static constexpr int rankingSize = 20, refreshCooldownSeconds = 60;

  Q_INVOKABLE void ShowKind(int wanted);
  Q_INVOKABLE void Refresh();
  Q_INVOKABLE void Choose(const QString& key);

  void Update() override;

 protected:
  void Opened() override;
  void Read() override;

 private:
  struct Person {
    RankingEntry entry;
    QList<RankingFigure> figures = {};
    std::optional<int> hero = {};  // his favourite
  };

  Person Own() const;
  QList<Person> Players() const;
  QList<Person> Guilds() const;
  void Show(const Person& person);

  int Wait() const;
  Task<> Load(bool ofGuilds, bool force);
  void LoadShown();

  bool isFetchingRankings = false, isFetchingGuilds = false;
  qint64 second = 0;
};

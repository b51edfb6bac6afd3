#include "report.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <numeric>

namespace {

using Runs = QList<const RunRecord*>;
using Numbers = QList<float>;

constexpr int firstCards = 15;  // of some three minutes: those who took one aren't just the survivors
constexpr float longLull = 40;  // s
constexpr int mostCauses = 10;

template <class... Values> QString Line(const char* format, Values... values) {
  return QString::asprintf(format, values...) + '\n';
}

template <class Test> Runs Where(Runs runs, Test test) {
  runs.removeIf([&](const RunRecord* run) { return !std::invoke(test, *run); });
  return runs;
}

template <class Measure> Numbers Each(const Runs& runs, Measure measure) {
  Numbers numbers;
  for (const RunRecord* run : runs) numbers.push_back(float(std::invoke(measure, *run)));
  return numbers;
}

template <class Key> std::map<QString, Runs> By(const Runs& runs, Key key) {
  std::map<QString, Runs> groups;
  for (const RunRecord* run : runs) groups[std::invoke(key, *run)].push_back(run);
  return groups;
}

// So large a share of them is below it.
float Quantile(Numbers numbers, float share) {
  std::ranges::sort(numbers);
  return numbers.value(std::lround(share * float(numbers.size() - 1)));
}
float Median(const Numbers& numbers) { return Quantile(numbers, .5f); }
float Sum(const auto& numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0.f); }
float Percent(float part, float whole) { return whole > 0 ? 100 * part / whole : 0; }
float Wins(const Runs& runs) { return Percent(Sum(Each(runs, &RunRecord::won)), float(runs.size())); }

QByteArray Spread(const Numbers& numbers) {
  return QString::asprintf("%.0f (%.0f-%.0f)", Median(numbers), Quantile(numbers, .1f), Quantile(numbers, .9f))
      .toUtf8();
}

float FirstFall(const RunRecord& run) { return run.falls.isEmpty() ? run.seconds : run.falls[0].second; }
int MostAlive(const RunRecord& run) {
  return run.stretches.isEmpty() ? 0 : std::ranges::max(run.stretches, {}, &Stretch::mostAlive).mostAlive;
}

QString Heroes(const Runs& all) {
  const char* const row = "%-10s %5d %5.0f%% %9.0f%%  %-15s %-15s %5.0f %6.0f  %s";
  QString text = "hero        runs   wins  unrevived  first fall, s   end, s          cards chests  most alive\n";
  const auto add = [&](const QString& name, const Runs& runs) {
    const auto unrevived = Each(runs, [](const RunRecord& run) { return run.won && run.falls.isEmpty(); });
    text += Line(row, qPrintable(name), int(runs.size()), Wins(runs), Percent(Sum(unrevived), float(runs.size())),
                 Spread(Each(runs, FirstFall)).data(), Spread(Each(runs, &RunRecord::seconds)).data(),
                 Median(Each(runs, [](const RunRecord& run) { return run.cards.size(); })),
                 Median(Each(runs, &RunRecord::chests)), Spread(Each(runs, MostAlive)).data());
  };
  for (const auto& [hero, runs] : By(all, &RunRecord::hero)) add(hero, runs);
  add("all", all);
  return text;
}

QString Course(const Runs& all) {
  QString text = "until   runs  level  monsters alive  damage/s  health lost  falls\n";
  for (int i = 0;; ++i) {
    const Runs runs = Where(all, [=](const RunRecord& run) { return i < run.stretches.size(); });
    if (runs.size() * 20 < all.size()) return text;
    const auto each = [&](auto field) {
      return Each(runs, [=](const RunRecord& run) { return run.stretches[i].*field; });
    };
    const auto falls = Each(runs, [=](const RunRecord& run) {
      return std::ranges::count(run.falls, i,
                                [](const Fall& fall) { return int(fall.second) / Stretch::seconds; });
    });
    const int end = (i + 1) * Stretch::seconds;
    text += Line("%2d:%02d %6d %6.0f  %-15s %8.0f %11.0f%% %6.0f", end / 60, end % 60, int(runs.size()),
                 Median(each(&Stretch::level)), Spread(each(&Stretch::mostAlive)).data(),
                 Median(each(&Stretch::dealt)) / Stretch::seconds,
                 Percent(Sum(each(&Stretch::suffered)), float(runs.size())), Sum(falls));
  }
}

QString Bosses(const Runs& runs) {
  std::map<QString, std::pair<int, Numbers>> fights;
  for (const RunRecord* run : runs) {
    for (const BossRecord& boss : run->bosses) {
      auto& [met, seconds] = fights[boss.name];
      ++met;
      if (boss.isBeaten) seconds.push_back(boss.seconds);
    }
  }
  QString text;
  for (const auto& [name, fight] : fights)
    text += Line("%s: met %d times, beaten %d times, in %s s", qPrintable(name), fight.first,
                 int(fight.second.size()), Spread(fight.second).data());
  return text;
}

QString Lulls(const Runs& runs) {
  const Numbers lulls = Each(runs, &RunRecord::longestLull);
  const Runs dull = Where(runs, [](const RunRecord& run) { return run.longestLull > longLull; });
  return Line("longest time without a card or a boss: %s s, at most %.0f; over %.0f s in %d runs, until second %s",
              Spread(lulls).data(), Quantile(lulls, 1), longLull, int(dull.size()),
              Spread(Each(dull, &RunRecord::lullEnd)).data());
}

QString Largest(const char* title, const Amounts& amounts) {
  QStringList names = amounts.keys(), parts;
  std::ranges::stable_sort(names, std::greater(), [&](const QString& name) { return amounts[name]; });
  for (const QString& name : names.mid(0, mostCauses))
    parts.push_back(name + QString::asprintf(" %.0f%%", Percent(amounts[name], Sum(amounts))));
  return title + parts.join(", ") + '\n';
}

QString Causes(const Runs& runs) {
  Amounts falls, suffered;
  for (const RunRecord* run : runs) {
    for (const Fall& fall : run->falls) ++falls[fall.cause];
    for (const QString& cause : run->suffered.keys()) suffered[cause] += run->suffered[cause];
  }
  return Largest("felled by: ", falls) + Largest("hurt by: ", suffered);
}

// Its share of the damage is that in the runs in which it dealt any.
QString Cards(const Runs& all) {
  QStringList names;
  for (const RunRecord* run : all) names += run->cards + run->dealt.keys();
  names.removeDuplicates();
  std::multimap<float, QString, std::greater<>> rows;
  for (const QString& name : names) {
    const Runs early =
        Where(all, [&](const RunRecord& run) { return run.cards.mid(0, firstCards).contains(name); });
    const Runs ever = Where(all, [&](const RunRecord& run) { return run.cards.contains(name); });
    const Runs dealing = Where(all, [&](const RunRecord& run) { return run.dealt.contains(name); });
    const Numbers shares =
        Each(dealing, [&](const RunRecord& run) { return Percent(run.dealt[name], Sum(run.dealt)); });
    rows.emplace(Wins(early),
                 Line("%-20s %6d %5.0f%% %6d %5.0f%%  %s", qPrintable(name), int(early.size()), Wins(early),
                      int(ever.size()), Wins(ever), shares.isEmpty() ? "" : Spread(shares).data()));
  }
  QString text = Line("card, among first %d:  runs   wins   ever   wins  %% of the damage", firstCards);
  for (const auto& [wins, row] : rows) text += row;
  return text;
}

QString Faults(const QList<RunRecord>& runs) {
  std::map<QString, QStringList> cases;
  for (const RunRecord& run : runs) {
    for (const QString& fault : run.faults + (run.isOver ? QStringList() : QStringList("no end @ all"))) {
      cases[fault.section(" @ ", 0, -2)].push_back(QString("--map %1 --hero %2 --style %3 --seed %4, at %5")
                                                       .arg(run.map, run.hero, run.flees ? "flees" : "plays",
                                                            QString::number(run.seed), fault.section(" @ ", -1)));
    }
  }
  QString text = Line("== Faults in %d runs (log, stuck, off the map, no end): %d kinds", int(runs.size()),
                      int(cases.size()));
  for (const auto& [what, where] : cases)
    text += Line("%s, in %d runs, such as %s", qPrintable(what), int(where.size()), qPrintable(where[0]));
  return text;
}

}  // namespace

QString Report(const QList<RunRecord>& records) {
  Runs all;
  for (const RunRecord& run : records) all.push_back(&run);
  QString text =
      "The bot gets up once, as players can. Figures are medians; in brackets what 8 of 10 runs lie between.\n\n";
  const auto group = [](const RunRecord& run) { return run.map + (run.flees ? ", flees" : ", plays"); };
  for (const auto& [name, runs] : By(all, group)) {
    text += "== " + name + '\n' + Heroes(runs) + '\n' + Course(runs) + '\n' + Bosses(runs) + Lulls(runs) +
            Causes(runs) + '\n';
    if (!runs[0]->flees) text += Cards(runs) + '\n';
  }
  return text + Faults(records);
}

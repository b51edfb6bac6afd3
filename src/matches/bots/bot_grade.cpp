#include "bot_grade.h"

#include <cmath>

#include "design_data.h"
#include "game_instance.h"
#include "runner.h"
#include "secure_prefs.h"

namespace {

const QString victoriesKey = "MATCHES_WON";

QList<BotGrade> LoadGrades() {
  DesignData data(&GameInstance::Shipped());
  data.Add<BotGrade>("bot_grades");
  data.Load();
  QList<BotGrade> all;
  for (const Asset<BotGrade>& one : data.All<BotGrade>()) all << *one;
  std::ranges::sort(all, {}, &BotGrade::victories);
  return all;
}

const QList<BotGrade>& Grades() {
  static const QList<BotGrade> all = LoadGrades();
  return all;
}

const ReadAtStart gradesAtStart([] { Grades(); });

int Victories() { return SecurePrefs::GetDecryptedIntFromFile(victoriesKey); }

}  // namespace

QString BotGrade::Fault() const {
  return victories >= 0 && std::min({reaction, miss, pause, rest, weight}) > 0 ? "" : "a number is too low";
}

BotGrade BotGrade::After(int victories) {
  const QList<BotGrade>& all = Grades();
  const auto next = std::ranges::upper_bound(all, victories, {}, &BotGrade::victories);
  if (next == all.end()) return all.isEmpty() ? BotGrade() : all.last();
  if (next == all.begin()) return *next;
  const BotGrade &from = *(next - 1), &to = *next;
  const float way = float(victories - from.victories) / float(to.victories - from.victories);
  return {.victories = victories,
          .reaction = std::lerp(from.reaction, to.reaction, way),
          .miss = std::lerp(from.miss, to.miss, way),
          .pause = std::lerp(from.pause, to.pause, way),
          .rest = std::lerp(from.rest, to.rest, way),
          .weight = std::lerp(from.weight, to.weight, way)};
}

BotGrade BotGrade::OfMatch() {
  return runner->players.size() > 1 ? BotGrade() : After((*measuredVictories).value_or(Victories()));
}

void CountVictory() { SecurePrefs::SetEncryptedIntToFile(victoriesKey, Victories() + 1); }

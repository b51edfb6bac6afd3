#include "bot_data.h"

#include "shipped_table.h"

namespace {

const ReadAtStart botsAtStart([] { BotData::All(); });

}  // namespace

QString BotData::Fault() const {
  if (nickname.isEmpty() || !hero) return "it has no nickname or no hero";
  return skin < 0 || skin >= hero->characterSkins.size() ? "its hero has no such skin" : "";
}

QList<Asset<BotData>> BotData::All() { return ShippedTable<BotData>("bots"); }

#include "bot_data.h"

#include "design_data.h"
#include "game_instance.h"

namespace {

std::unique_ptr<const DesignData> LoadBots() {
  auto data = std::make_unique<DesignData>(&GameInstance::Shipped());
  data->Add<BotData>("bots");
  data->Load();
  return data;
}

const ReadAtStart botsAtStart([] { BotData::All(); });

}  // namespace

QString BotData::Fault() const {
  if (nickname.isEmpty() || !hero) return "it has no nickname or no hero";
  return skin < 0 || skin >= hero->characterSkins.size() ? "its hero has no such skin" : "";
}

QList<Asset<BotData>> BotData::All() {
  static const std::unique_ptr<const DesignData> data = LoadBots();
  return data->All<BotData>();
}

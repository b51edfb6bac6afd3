#include "monster_data.h"

#include "catalogue.h"
#include "design_data.h"

namespace {

std::unique_ptr<const DesignData> Load() {
  auto data = std::make_unique<DesignData>();
  data->AddNames<ClipName>();
  data->Add<MonsterData>("monsters");
  data->Load();
  const QStringList missing = data->Missing<ClipName>([](const QString& name) { return ClipNamed({{name}}); });
  if (!missing.isEmpty()) throw std::runtime_error(missing.join('\n').toStdString());
  return data;
}

}  // namespace

void MonsterData::Complete() {
  const Clip* strike = ClipNamed(attack.clip);
  if (strike && aimTime > 0) attack.speed = strike->seconds * strike->events[0].at / aimTime;
}

QString MonsterData::Fault() const {
  if (!FigureNames().contains(figure)) return "there is no figure " + figure;
  if (!(size > 0 && radius > 0 && aimTime > 0)) return "size, radius and aimTime have to be above 0";
  if (!(stats.baseHP > 0 && stats.baseMoveSpeed > 0)) return "its stats want baseHP and baseMoveSpeed";
  return "";
}

QList<Asset<MonsterData>> MonsterData::All() {
  static const std::unique_ptr<const DesignData> data = Load();
  return data->All<MonsterData>();
}

Asset<MonsterData> MonsterData::Named(const QString& name) {
  for (const auto& kind : All())
    if (kind.name() == name) return kind;
  throw std::out_of_range("no monster is called '" + name.toStdString() + "'");
}

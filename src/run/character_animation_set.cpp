#include "character_animation_set.h"

#include "catalogue.h"
#include "design_data.h"

namespace {

std::unique_ptr<const DesignData> Load() {
  auto data = std::make_unique<DesignData>();
  data->AllowFieldType<ClipName>();
  data->Add<CharacterAnimationSet>("movements");
  data->Add<CharacterModelData>("models");
  data->Load();
  const QStringList missing =
      data->UnknownNameFaults<ClipName>([](const QString& name) { return ClipNamed({{name}}); });
  if (!missing.isEmpty()) throw std::runtime_error(missing.join('\n').toStdString());
  return data;
}

const ReadAtStart movementsAtStart([] { CharacterModelData::All(); });

}  // namespace

QString CharacterModelData::Fault() const {
  if (!FigureNames().contains(figure)) return "there is no figure " + figure;
  return movements ? "" : "movements are missing";
}

QList<Asset<CharacterModelData>> CharacterModelData::All() {
  static const std::unique_ptr<const DesignData> data = Load();
  return data->All<CharacterModelData>();
}

Asset<CharacterModelData> CharacterModelData::Named(const QString& name) {
  for (const auto& model : All())
    if (model.name() == name) return model;
  return {};
}

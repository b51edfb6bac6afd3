#include "core_skin_catalog.h"

#include <memory>

#include "design_data.h"

namespace {

const DesignData& ShippedSkins() {
  static const std::unique_ptr<const DesignData> loaded = [] {
    auto data = std::make_unique<DesignData>();
    data->Add<CoreSkinData, QString>("core_skins", &CoreSkinData::id);
    data->Load();
    return data;
  }();
  return *loaded;
}

const ReadAtStart skinsAtStart([] { ShippedSkins(); });

}  // namespace

const QList<Asset<CoreSkinData>>& CoreSkinCatalog::All() {
  static const QList<Asset<CoreSkinData>> all = ShippedSkins().All<CoreSkinData>();
  return all;
}

Asset<CoreSkinData> CoreSkinCatalog::Find(QAnyStringView id) {
  const auto found = std::ranges::find_if(All(), [&](const auto& one) { return one->id == id; });
  return found == All().end() ? Asset<CoreSkinData>() : *found;
}

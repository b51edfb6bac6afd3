#include "structure_catalog.h"

#include <memory>

#include "design_data.h"

namespace {

const DesignData& ShippedStructures() {
  static const std::unique_ptr<const DesignData> loaded = [] {
    auto data = std::make_unique<DesignData>();
    data->Add<StructureData, QString>("structures", &StructureData::id);
    data->Load();
    return data;
  }();
  return *loaded;
}

const ReadAtStart structuresAtStart([] { ShippedStructures(); });

}  // namespace

const QList<Asset<StructureData>>& StructureCatalog::All() {
  static const QList<Asset<StructureData>> all = ShippedStructures().All<StructureData>();
  return all;
}

Asset<StructureData> StructureCatalog::Find(const QString& id) {
  const auto found = std::ranges::find_if(All(), [&](const auto& one) { return one->id == id; });
  return found == All().end() ? Asset<StructureData>() : *found;
}

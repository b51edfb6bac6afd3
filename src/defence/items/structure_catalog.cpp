#include "structure_catalog.h"

#include "shipped_table.h"

namespace {

const ReadAtStart structuresAtStart([] { StructureCatalog::All(); });

}  // namespace

const QList<Asset<StructureData>>& StructureCatalog::All() {
  return ShippedTable<StructureData>("structures", &StructureData::id);
}

Asset<StructureData> StructureCatalog::Find(const QString& id) {
  const auto found = std::ranges::find_if(All(), [&](const auto& one) { return one->id == id; });
  return found == All().end() ? Asset<StructureData>() : *found;
}

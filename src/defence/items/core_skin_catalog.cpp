#include "core_skin_catalog.h"

#include "shipped_table.h"

namespace {

const ReadAtStart skinsAtStart([] { CoreSkinCatalog::All(); });

}  // namespace

const QList<Asset<CoreSkinData>>& CoreSkinCatalog::All() {
  return ShippedTable<CoreSkinData>("core_skins", &CoreSkinData::id);
}

Asset<CoreSkinData> CoreSkinCatalog::Find(QAnyStringView id) {
  const auto found = std::ranges::find_if(All(), [&](const auto& one) { return one->id == id; });
  return found == All().end() ? Asset<CoreSkinData>() : *found;
}

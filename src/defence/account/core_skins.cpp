#include "core_skins.h"

#include "core_skin_choice.h"
#include "player_save.h"

namespace {

std::vector<std::string> Stored() {
  return CoreSkinChoice::ParseOwned(PlayerSave::GetOwnedCoreSkins().toStdString());
}

}  // namespace

QStringList CoreSkins::Owned() {
  const std::vector<std::string> stored = Stored();
  QStringList owned;
  for (const auto& skin : CoreSkinCatalog::All())
    if (skin->ownedByDefault || std::ranges::count(stored, skin->id.toStdString()) > 0) owned << skin->id;
  return owned;
}

bool CoreSkins::HasAll() { return Owned().size() == CoreSkinCatalog::All().size(); }

void CoreSkins::Grant(const QString& id) {
  std::vector<std::string> owned = Stored();
  owned.push_back(id.toStdString());
  PlayerSave::SetOwnedCoreSkins(QString::fromStdString(CoreSkinChoice::FormatOwned(owned)));
}

QString CoreSkins::Selected() {
  const QString chosen = PlayerSave::GetCoreSkin();
  return Owned().contains(chosen) ? chosen : CoreSkinCatalog::DefaultId;
}

bool CoreSkins::Select(const QString& id) {
  if (!Owned().contains(id)) return false;
  PlayerSave::SetCoreSkin(id);
  return true;
}

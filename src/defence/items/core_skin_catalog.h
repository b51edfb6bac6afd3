// The looks that the core can wear, in the order in which they are shown: each is a core of one of the maps, with
// or without a hat.
#pragma once
#include "asset.h"
#include "record.h"
#include "translations.h"

struct CoreSkinData {
  Q_GADGET
  FIELD(QString, id)  // by it the account knows it
  FIELD(QString, displayName)
  FIELD(NameTranslatedByLanguage, displayNameTranslated)
  FIELD(int, mapId)  // whose core it is
  FIELD(QString, figure)
  FIELD(QString, hat)
  FIELD(bool, ownedByDefault)
  bool operator==(const CoreSkinData&) const = default;

  QString Name() const { return Translated(displayName, displayNameTranslated, CurrentLanguage()); }
  QString Portrait() const { return figure + "+look" + (hat.isEmpty() ? "" : "+" + hat); }
};

namespace CoreSkinCatalog {

inline const QString DefaultId = "granja_a";

const QList<Asset<CoreSkinData>>& All();
Asset<CoreSkinData> Find(QAnyStringView id);  // none, if there is no such look

}  // namespace CoreSkinCatalog

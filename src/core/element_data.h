#pragma once
#include "asset.h"
#include "made_name.h"
#include "translations.h"

// An element. What it is strong against takes more damage from it.
struct CharacterTypeData {
  Q_GADGET
  FIELD(QString, typeName)
  FIELD(NameTranslatedByLanguage, typeNameTranslated)
  FIELD(PictureName, icon)
  FIELD(QList<Asset<CharacterTypeData>>, weaknesses)
  FIELD(QList<Asset<CharacterTypeData>>, strengths)
  bool operator==(const CharacterTypeData&) const = default;
};

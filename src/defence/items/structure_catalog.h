// All that can be built, in the order of the drawer.
#pragma once
#include "asset.h"
#include "structure_definition.h"
#include "translations.h"

struct StructureData : StructureDefinition {
  Q_GADGET
  FIELD(NameTranslatedByLanguage, displayNameTranslated)
  FIELD(DescriptionTranslatedByLanguage, descriptionTranslated)
  FIELD(QString, figure)     // later stages are called "Egg thrower 2" and "Egg thrower 3"
  FIELD(QString, ruin)       // what lies there instead of it; none: it sinks into rubble itself
  FIELD(bool, turnsForever)  // its head, as that of a fan
  bool operator==(const StructureData&) const = default;

  // As the player reads them.
  QString Name() const { return Translated(displayName, displayNameTranslated, CurrentLanguage()); }
  QString Text() const { return Translated(description, descriptionTranslated, CurrentLanguage()); }
};

namespace StructureCatalog {

const QList<Asset<StructureData>>& All();
Asset<StructureData> Find(const QString& id);  // none: nobody builds it

}  // namespace StructureCatalog

#include "structure_definition.h"

#include <QMetaEnum>

namespace {

QString NameOf(StructureStat stat) { return QMetaEnum::fromType<StructureStat>().valueToKey(int(stat)); }

class DefinitionChecker {
 public:
  explicit DefinitionChecker(const StructureDefinition& structure)
      : structure(structure), name(structure.id.trimmed().isEmpty() ? "(sin id)" : structure.id) {}

  void Require(bool isValid, const QString& message) {
    if (!isValid) errors << name + ": " + message;
  }
  float FirstLevelValue(StructureStat stat) const { return structure.ValueAt(stat, 1, 0); }

  void CheckStats();
  void CheckTurret();
  void CheckStorage();
  void CheckProducer();

  QStringList errors;

 private:
  const StructureDefinition& structure;
  const QString name;
};

void DefinitionChecker::CheckStats() {
  for (auto entry = structure.stats.begin(); entry != structure.stats.end(); ++entry) {
    const auto first = std::ranges::find(structure.stats, entry->stat, &StructureStatEntry::stat);
    Require(first == entry, NameOf(entry->stat) + " está repetida.");
    Require(entry->baseValue >= 0 && entry->growthPerLevel >= 0,
            NameOf(entry->stat) + " tiene valores negativos.");
  }
}

void DefinitionChecker::CheckTurret() {
  for (const StructureStat stat : {StructureStat::Damage, StructureStat::AttackRate, StructureStat::Range})
    Require(FirstLevelValue(stat) > 0, "una torreta necesita " + NameOf(stat) + ".");
  if (structure.turretRole == TurretRole::Splash)
    Require(FirstLevelValue(StructureStat::SplashRadius) > 0, "una torreta de área necesita SplashRadius.");
  if (structure.turretRole != TurretRole::Support) return;
  const float slow = FirstLevelValue(StructureStat::Slow);
  Require(slow > 0 && slow < 1, "una torreta de apoyo necesita Slow entre 0 y 1.");
  Require(structure.slowSeconds > 0, "el frenazo tiene que durar algo (slowSeconds).");
}

void DefinitionChecker::CheckStorage() {
  Require(structure.transferPerSecond > 0, "el almacén necesita traspaso por segundo.");
  Require(structure.maxDistanceFromCore > 0, "el almacén tiene que ir junto a la Incubadora (distancia máxima).");
}

void DefinitionChecker::CheckProducer() {
  const float drip = FirstLevelValue(StructureStat::Production);
  Require(drip > 0, "un productor necesita Production.");
  Require(structure.productionIntervalSeconds > 0, "el intervalo de producción debe ser mayor que 0.");
  Require(structure.stockCapacity >= drip, "el depósito no llega a una gota de producción.");
}

}  // namespace

Footprint StructureDefinition::FootprintAt(GroundPoint center, float angle) const {
  return BuildsInLines() ? Footprint::Box(center, lineSegmentLength, lineThickness, angle)
                         : Footprint(center, footprintRadius);
}

QStringList StructureDefinition::Validate() const {
  DefinitionChecker checker(*this);
  if (id.trimmed().isEmpty()) {
    checker.errors << "Falta el id.";
  } else {
    checker.Require(IsValidId(id), "el id solo puede tener minúsculas, dígitos y guiones bajos.");
  }
  checker.Require(!displayName.trimmed().isEmpty(), "falta el nombre.");
  checker.Require(buildCost.yema >= 0 && buildCost.chatarra >= 0, "coste negativo.");
  checker.Require(!buildCost.IsFree(), "construir no puede ser gratis.");
  checker.Require(footprintRadius > 0, "la huella debe ser mayor que 0.");
  checker.Require(MaxHealthAt(1, 0) > 0, "falta el aguante (Health) o es 0.");
  checker.CheckStats();
  if (category == StructureCategory::Turret) checker.CheckTurret();
  if (category == StructureCategory::Storage) checker.CheckStorage();
  if (category == StructureCategory::Producer) checker.CheckProducer();
  return checker.errors;
}

bool StructureDefinition::IsValidId(const QString& value) {
  return std::ranges::all_of(value, [](QChar character) {
    return character == '_' || (character >= '0' && character <= '9') || (character >= 'a' && character <= 'z');
  });
}

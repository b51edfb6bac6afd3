#include "structure_definition.h"

#include <QMetaEnum>

namespace {

QString NameOf(StructureStat stat) { return QMetaEnum::fromType<StructureStat>().valueToKey(int(stat)); }

class Faults {
 public:
  explicit Faults(const StructureDefinition& what)
      : what(what), name(what.id.trimmed().isEmpty() ? "(sin id)" : what.id) {}

  void Require(bool holds, const QString& fault) {
    if (!holds) found << name + ": " + fault;
  }
  float First(StructureStat stat) const { return what.ValueAt(stat, 1, 0); }

  void CheckStats();
  void CheckTurret();
  void CheckStorage();
  void CheckProducer();

  QStringList found;

 private:
  const StructureDefinition& what;
  const QString name;
};

void Faults::CheckStats() {
  for (auto entry = what.stats.begin(); entry != what.stats.end(); ++entry) {
    const auto first = std::ranges::find(what.stats, entry->stat, &StructureStatEntry::stat);
    Require(first == entry, NameOf(entry->stat) + " está repetida.");
    Require(entry->baseValue >= 0 && entry->growthPerLevel >= 0,
            NameOf(entry->stat) + " tiene valores negativos.");
  }
}

void Faults::CheckTurret() {
  for (const StructureStat stat : {StructureStat::Damage, StructureStat::AttackRate, StructureStat::Range})
    Require(First(stat) > 0, "una torreta necesita " + NameOf(stat) + ".");
  if (what.turretRole == TurretRole::Splash)
    Require(First(StructureStat::SplashRadius) > 0, "una torreta de área necesita SplashRadius.");
  if (what.turretRole != TurretRole::Support) return;
  const float slow = First(StructureStat::Slow);
  Require(slow > 0 && slow < 1, "una torreta de apoyo necesita Slow entre 0 y 1.");
  Require(what.slowSeconds > 0, "el frenazo tiene que durar algo (slowSeconds).");
}

void Faults::CheckStorage() {
  Require(what.transferPerSecond > 0, "el almacén necesita traspaso por segundo.");
  Require(what.maxDistanceFromCore > 0, "el almacén tiene que ir junto a la Incubadora (distancia máxima).");
}

void Faults::CheckProducer() {
  const float drip = First(StructureStat::Production);
  Require(drip > 0, "un productor necesita Production.");
  Require(what.productionIntervalSeconds > 0, "el intervalo de producción debe ser mayor que 0.");
  Require(what.stockCapacity >= drip, "el depósito no llega a una gota de producción.");
}

}  // namespace

Footprint StructureDefinition::FootprintAt(GroundPoint center, float angle) const {
  return BuildsInLines() ? Footprint::Box(center, lineSegmentLength, lineThickness, angle)
                         : Footprint(center, footprintRadius);
}

QStringList StructureDefinition::Validate() const {
  Faults faults(*this);
  if (id.trimmed().isEmpty()) {
    faults.found << "Falta el id.";
  } else {
    faults.Require(IsValidId(id), "el id solo puede tener minúsculas, dígitos y guiones bajos.");
  }
  faults.Require(!displayName.trimmed().isEmpty(), "falta el nombre.");
  faults.Require(buildCost.yema >= 0 && buildCost.chatarra >= 0, "coste negativo.");
  faults.Require(!buildCost.IsFree(), "construir no puede ser gratis.");
  faults.Require(footprintRadius > 0, "la huella debe ser mayor que 0.");
  faults.Require(MaxHealthAt(1, 0) > 0, "falta el aguante (Health) o es 0.");
  faults.CheckStats();
  if (category == StructureCategory::Turret) faults.CheckTurret();
  if (category == StructureCategory::Storage) faults.CheckStorage();
  if (category == StructureCategory::Producer) faults.CheckProducer();
  return faults.found;
}

bool StructureDefinition::IsValidId(const QString& value) {
  return std::ranges::all_of(value, [](QChar sign) {
    return sign == '_' || (sign >= '0' && sign <= '9') || (sign >= 'a' && sign <= 'z');
  });
}

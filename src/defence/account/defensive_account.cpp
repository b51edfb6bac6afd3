#include "defensive_account.h"

#include "defensive_rules.h"
#include "pet_rules.h"
#include "progression_account.h"

namespace {

using ProgressionAccount::ItemLevel;

bool IsTower(const StructureDefinition& structure) {
  return structure.category == StructureCategory::Turret && !structure.alphaOnly;
}

PieceCandidate CandidateOf(PieceKind kind, const std::string& id) {
  return {id, kind, DefensiveAccount::RarityOf(kind, id).value(), ProgressionAccount::IsItemOwned(kind, id)};
}

}  // namespace

QList<Asset<StructureData>> DefensiveAccount::Towers() {
  QList<Asset<StructureData>> towers;
  for (const auto& one : StructureCatalog::All())
    if (IsTower(*one)) towers << one;
  return towers;
}

int DefensiveAccount::TowerLevel(QAnyStringView id) { return ItemLevel(PieceKind::Torre, id); }
int DefensiveAccount::TowerMatchLevel(QAnyStringView id) { return std::max(TowerLevel(id), 1); }
int DefensiveAccount::CoreLevel() { return ItemLevel(PieceKind::Nucleo, DefensiveRules::CoreId); }
int DefensiveAccount::PetLevel(QAnyStringView id) { return ItemLevel(PieceKind::Mascota, id); }
float DefensiveAccount::CoreHealthMultiplier() { return DefensiveRules::CoreHealthMultiplier(CoreLevel()); }

std::optional<PieceRarity> DefensiveAccount::RarityOf(PieceKind kind, QAnyStringView id) {
  if (kind == PieceKind::Nucleo && id == QAnyStringView(DefensiveRules::CoreId)) return DefensiveRules::CoreRarity;
  if (kind == PieceKind::Torre) {
    const Asset<StructureData> tower = StructureCatalog::Find(id.toString());
    if (tower && IsTower(*tower)) return DefensiveRules::FromStructure(tower->rarity);
  }
  if (kind == PieceKind::Mascota)
    if (const PetDefinition* const pet = PetRules::Find(id.toString().toStdString())) return pet->rarity;
  return {};
}

std::vector<PieceCandidate> DefensiveAccount::AllTowersPetsAndCore() {
  std::vector<PieceCandidate> all;
  for (const auto& tower : Towers()) all.push_back(CandidateOf(PieceKind::Torre, tower->id.toStdString()));
  all.push_back(CandidateOf(PieceKind::Nucleo, std::string(DefensiveRules::CoreId)));
  for (const PetDefinition& pet : PetRules::All)
    all.push_back(CandidateOf(PieceKind::Mascota, std::string(pet.id)));
  return all;
}

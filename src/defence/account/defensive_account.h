// How strong the towers, the core and the pets are that a player has, and which of them he can find pieces of.
#pragma once
#include <vector>

#include "chest_rolls.h"
#include "structure_catalog.h"

namespace DefensiveAccount {

QList<Asset<StructureData>> Towers();  // all that one can own

int TowerLevel(QAnyStringView id);       // 0: not owned
int TowerMatchLevel(QAnyStringView id);  // at which it fights, and so does whatever else is built
int CoreLevel();
int PetLevel(QAnyStringView id);  // 0: not owned
float CoreHealthMultiplier();

// None for what can't be collected.
std::optional<PieceRarity> RarityOf(PieceKind kind, QAnyStringView id);
std::vector<PieceCandidate> Candidates();  // towers, the core and pets

}  // namespace DefensiveAccount

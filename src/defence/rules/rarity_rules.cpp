#include "rarity_rules.h"

std::optional<PieceRarity> RarityRules::HeroRarity(int characterId) {
  switch (characterId) {
    case 0:
    case 5:
    case 7:
      return PieceRarity::Comun;
    case 1:
    case 3:
      return PieceRarity::PocoComun;
    case 2:
    case 4:
      return PieceRarity::Raro;
    case 9:
      return PieceRarity::Legendario;
    case 8:
      return PieceRarity::Epico;
    default:
      return {};
  }
}

#include "rarity_rules.h"

PieceRarity RarityRules::HeroRarity(int characterId) {
  switch (characterId) {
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
      return PieceRarity::Comun;
  }
}

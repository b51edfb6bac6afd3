// What rarity and level make of heroes and other pieces that are collected.
#pragma once
#include <algorithm>
#include <array>
#include <optional>

// An epic piece is rarer than a legendary one here, unlike among items.
enum class PieceRarity { Comun, PocoComun, Raro, Legendario, Epico };

namespace RarityRules {

constexpr int MaxLevel = 100;
constexpr std::array<float, 5> BaseDamages{10, 12, 15, 20, 25};  // by rarity
constexpr std::array<int, 5> Pieces{10, 15, 20, 35, 50};         // by rarity
constexpr float DamagePerLevel = 1.5f, StatPerLevel = .01f;

constexpr int ClampLevel(int level) { return std::clamp(level, 1, MaxLevel); }

constexpr float Damage(PieceRarity rarity, int level) {
  return BaseDamages[std::size_t(rarity)] + DamagePerLevel * float(ClampLevel(level) - 1);
}
constexpr float StatMultiplier(int level) { return 1 + StatPerLevel * float(ClampLevel(level) - 1); }

constexpr int PiecesToUnlock(PieceRarity rarity) { return Pieces[std::size_t(rarity)]; }
constexpr int PiecesPerLevel(PieceRarity rarity) { return Pieces[std::size_t(rarity)]; }

std::optional<PieceRarity> HeroRarity(int characterId);  // none: no pieces of him are ever found

}  // namespace RarityRules

// The heroes as the menu lists them: those of the player first, then the others under a lock.
#pragma once
#include "character_data.h"

struct CharacterEntry {
  Q_GADGET
  FIELD(int, characterID)
  FIELD(QString, portrait)
  FIELD(int, rarity)
  FIELD(int, level)
  FIELD(bool, isLocked)
  FIELD(bool, isSelected)  // for runs
  FIELD(bool, isFavourite)
  FIELD(bool, canLevelUp)
  bool operator==(const CharacterEntry&) const = default;
};

// In the order of the sheet's buttons.
enum class HeroOrder { Design, Rarity, Level, Mastery };

// What the player wants to see of them.
struct HeroFilter {
  Q_GADGET
  FIELD(QString, searchByWord)
  FIELD(bool, canUpgrade)
  FIELD(bool, withQuest)
  FIELD(int, order)               // as `HeroOrder`, the highest first
  FIELD(bool, orderByDescending)  // turns it round
  Q_PROPERTY(bool isOn READ IsOn)
  bool operator==(const HeroFilter&) const = default;

  bool IsOn() const { return *this != HeroFilter(); }
};

QList<CharacterEntry> HeroesFor(const HeroFilter& filter);

bool CharacterHasQuest(const CharacterData& hero);

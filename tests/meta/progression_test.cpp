#include "account_test.h"
#include "core_chest_account.h"
#include "core_skins.h"
#include "defensive_account.h"
#include "element_unlocks.h"
#include "loaded_dice.h"
#include "luck.h"
#include "progression_account.h"

using enum PieceKind;

class ProgressionTest : public AccountTest {
 protected:
  ProgressionTest() { luck->roll = std::ref(dice); }

  LoadedDice dice{{0}};
};

TEST_F(ProgressionTest, PiecesAreKeptInOneText) {
  SecurePrefs::SetEncryptedString("KORVATH_PIECES_", "1:a=3;;1:b;x=y;0:7=2");
  EXPECT_EQ(ProgressionAccount::Pieces(Torre, "a"), 3);
  EXPECT_EQ(ProgressionAccount::Pieces(Heroe, "7"), 2);
  ProgressionAccount::AddPieces(Torre, "a", 5);
  ProgressionAccount::AddPieces(Heroe, "7", -10);
  ProgressionAccount::AddPieces(Mascota, "caballero_hielo", 1);
  EXPECT_EQ(SecurePrefs::GetDecryptedString("KORVATH_PIECES_"), "1:a=8;4:caballero_hielo=1");
}

TEST_F(ProgressionTest, WhatEverybodyBeginsWithIsOwned) {
  QStringList owned;
  for (const PieceCandidate& one : DefensiveAccount::Candidates())
    if (one.owned) owned << QString::fromStdString(one.id);
  EXPECT_EQ(owned, QStringList({"lanzahuevos", "mortero_yema", "nucleo"}));
  EXPECT_EQ(DefensiveAccount::TowerMatchLevel("vine_pot"), 1);
  EXPECT_FLOAT_EQ(DefensiveAccount::CoreHealthMultiplier(), 1);
  ProgressionAccount::SetItemLevel(Nucleo, "nucleo", 11);
  EXPECT_FLOAT_EQ(DefensiveAccount::CoreHealthMultiplier(), 1.3f);
}

TEST_F(ProgressionTest, ACoreChestFinishesTheLookThatWasBegun) {
  PlayerSave::SetCoreChests(3);
  MonetizationManager::SetCurrency("CN", 2);
  PlayerSave::SetCoreFragments("costa_b:8, b:x,c,granja_d:2");
  dice.rolls = {.99};
  EXPECT_EQ(CoreChestAccount::Open(), (CoreChestAccount::Opening{"costa_b", 4, 10, true}));
  EXPECT_EQ(CoreChestAccount::Chests(), 4);
  EXPECT_EQ(PlayerSave::GetCoreFragments(), "costa_b:10,granja_d:2");
  EXPECT_EQ(CoreSkins::Owned(), QStringList({"granja_a", "costa_b"}));
  EXPECT_FALSE(CoreSkins::Select("ciudad_f"));
  EXPECT_EQ(CoreSkins::Selected(), "granja_a");
  EXPECT_TRUE(CoreSkins::Select("costa_b"));
  EXPECT_EQ(CoreSkins::Selected(), "costa_b");
}

// An account whose luck a test decides.
#pragma once
#include "account_test.h"
#include "loaded_dice.h"
#include "luck.h"

class MetaTest : public AccountTest {
 protected:
  MetaTest() { luck->roll = std::ref(dice); }

  LoadedDice dice{{0}};
};

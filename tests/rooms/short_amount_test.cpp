#include "short_amount.h"

#include "game_test.h"
#include "language_manager.h"

class ShortAmounts : public GameTest {};

TEST_F(ShortAmounts, AreAsShortAsEachPlaceWantsThem) {
  struct Case {
    int amount;
    const char *map, *tile, *letter;
  };
  for (const Case& one : {Case{999, "999", "999", "999"}, Case{1000, "1K", "1,000", "1K"},
                          Case{1500, "1.5K", "1,500", "1.5K"}, Case{12'345, "12.3K", "12.3K", "12K"},
                          Case{99'999, "100K", "100K", "99K"}, Case{123'456, "123K", "123.5K", "123K"},
                          Case{999'999, "1000K", "1000K", "999K"}, Case{1'234'567, "1.2M", "1.2M", "1.2M"}}) {
    EXPECT_EQ(ShortAmount(one.amount, AmountStyle::Map), one.map);
    EXPECT_EQ(ShortAmount(one.amount, AmountStyle::Tile), one.tile);
    EXPECT_EQ(ShortAmount(one.amount, AmountStyle::Letter), one.letter);
  }
}

TEST_F(ShortAmounts, AreWrittenAsThePlayerWritesNumbers) {
  LanguageManager::Instance->SetLanguage("es");
  EXPECT_EQ(FullAmount(1'234'567), "1.234.567");
  EXPECT_EQ(ShortAmount(12'345), "12,3K");
}

#include "account_test.h"
#include "guild_tabs.h"
#include "ui_guild.h"

TEST(GuildPlaceTest, TheGuildDecidesWhichPageIsSeen) {
  using enum GuildPlace;
  struct {
    bool isOnline, isKnown, isMember;
    GuildPlace open, next;
  } cases[] = {
      {false, false, false, Loading, Outside}, {false, true, true, Founding, Founding},
      {false, true, true, Inside, Outside},    {true, false, false, Outside, Loading},
      {true, false, true, Finding, Loading},   {true, true, false, Loading, Outside},
      {true, true, false, Inside, Outside},    {true, true, false, Finding, Finding},
      {true, true, false, Founding, Founding}, {true, true, true, Finding, Inside},
      {true, true, true, Founding, Inside},    {true, true, true, Loading, Inside},
  };
  for (const auto& one : cases)
    EXPECT_EQ(NextGuildPlace(one.isOnline, one.isKnown, one.isMember, one.open), one.next)
        << one.isOnline << one.isKnown << one.isMember << int(one.open);
}

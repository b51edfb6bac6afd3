// What a player does with a server is the same here and there, whatever becomes of his requests.
#include "account_comparison.h"
#include "account_resync.h"
#include "attempt.h"
#include "craft_recipe_catalog.h"
#include "dates.h"
#include "defence_account.h"
#include "game_object.h"
#include "granting.h"
#include "mailbox_state.h"
#include "offline_mail_handler.h"
#include "optimistic_sync.h"
#include "quest_rules.h"
#include "reward_account.h"
#include "server_refill.h"
#include "server_save.h"

class OnlineAccountTest : public AccountComparison {};

TEST_F(OnlineAccountTest, ARefusedDeedIsUndoneAndALaterGainStays) {
  RegisterAnna(MakeRich);
  ASSERT_TRUE(LogIn().Success);
  const QMap<QString, QString> before = Stored();
  server.Prepare("auth/character/levelup", Trouble::Refuse);
  EXPECT_TRUE(Result(backend().UpdateCharacterLevelUP(1)).Success);
  MonetizationManager::Earn("DM", 5);
  Play(1);
  QMap<QString, QString> expected = before;
  expected["DM"] = "55";
  EXPECT_EQ(Differences(Stored(), expected), "");
  ExpectWarnings();
}

// One key in three hours. What has come there meanwhile isn't overwritten by what is used here.
TEST_F(OnlineAccountTest, KeysRefillAtTheServer) {
  QDateTime now(QDate(2026, 3, 9), QTime(12, 0), Qt::UTC);
  const Account& anna = RegisterAnna([&] { calendar->now = [&] { return now; }; });
  const auto expectKeys = [&](int keys) {
    Play(5);
    EXPECT_EQ(PlayerSave::GetCurrency("LLV"), keys);
    EXPECT_EQ(anna([] { return PlayerSave::GetCurrency("LLV"); }), keys);
  };
  ASSERT_TRUE(LogIn().Success);
  expectKeys(10);
  EXPECT_TRUE(gameServer->RefillOf("LLV")->atMax);
  server.heard.clear();
  Play(60);
  EXPECT_EQ(std::ranges::count(server.heard, "auth/currency/recharge", &HttpRequest::path), 0) << "it is full";
  EXPECT_TRUE(MonetizationManager::TryPay("LLV", 4));  // for a chest
  expectKeys(6);
  EXPECT_NEAR(gameServer->RefillOf("LLV")->seconds, 3 * 3600, 10);
  now = now.addSecs(2 * 3 * 3600);
  EXPECT_TRUE(MonetizationManager::TryPay("LLV", 1));
  expectKeys(7);
}

TEST_F(OnlineAccountTest, AServerThatTellsNoRefillsIsLeftInPeace) {
  RegisterAnna();
  server.Prepare("auth/currency/recharge", Trouble::Refuse, 1000);
  ASSERT_TRUE(LogIn().Success);
  Play(60);
  EXPECT_LE(std::ranges::count(server.heard, "auth/currency/recharge", &HttpRequest::path), 6);
  ExpectWarnings();
}

TEST_F(OnlineAccountTest, TheSameCoinsPayOnce) {
  const GameInstance& data = *GameInstance::Singleton;
  const ItemUpgrade step = data.GetInventoryItemById("old_helmet")->itemUpgrades.front();
  const auto offer = std::ranges::find_if(data.shopData, [&](const Asset<ShopItem>& one) {
    return one->currency == step.currencyTag && one->price > 0;
  });
  ASSERT_NE(offer, data.shopData.end());
  const Account& anna = RegisterAnna([&] {
    GrantInventoryItemCopy("old_helmet");
    PlayerSave::SetSelectedCharacter(PlayerSave::GetSelectedCharacter());  // a default isn't stored
    PlayerSave::SetCurrency(step.currencyTag, std::max(step.upgradeCosts, (*offer)->price));
  });
  ASSERT_TRUE(LogIn().Success);
  Play(3);
  server.isSlow = true;
  backend().UpgradeInventoryItemAsync(PlayerSave::GetInventoryItems().front()->uniqueItemGuid).Detach();
  EXPECT_TRUE(Result(backend().PurchaseShopItemAsync(**offer)).Success);
  server.SpeakUp();
  Play(10);
  EXPECT_EQ(Differences(Stored(), anna(Stored)), "");
  EXPECT_EQ(PlayerSave::GetCurrency(step.currencyTag), std::max((*offer)->price - step.upgradeCosts, 0));
  ExpectWarnings();
}

// Anything at any time, with refusals and lost answers in between: at rest the account is the same here and there.
TEST_F(OnlineAccountTest, BothSidesAreTheSameAtRest) {
  const GameInstance& data = *GameInstance::Singleton;
  const Account& anna = RegisterAnna([] {
    MakeRich();
    PlayerSave::SetSelectedCharacter(PlayerSave::GetSelectedCharacter());  // a default isn't stored
    for (int i = 0; i < 12; ++i) GrantInventoryItemCopy(i % 3 ? "old_helmet" : "chef_hat");
  });
  ASSERT_TRUE(LogIn().Success);
  const int asked = qEnvironmentVariableIntValue("SERIES"), series = asked > 0 ? asked : 100;
  Random random(std::uint32_t(7 + qEnvironmentVariableIntValue("SEED")));
  const Lot any{random};
  const std::vector<std::function<void()>> deeds{
      [&] { backend().UpdateCharacterLevelUP(any(data.characterData)->characterId).Detach(); },
      [&] { backend().UpdateSelectedCharacterAsync(any(data.characterData)->characterId).Detach(); },
      [&] { backend().ChangePlayerNameAsync("Anna " + QString::number(random.Range(1, 99))).Detach(); },
      [&] { backend().ChangePlayerIconAsync(any(data.iconItems)->iconId).Detach(); },
      [&] { backend().PurchaseShopItemAsync(*any(data.shopData)).Detach(); },
      [&] { backend().UnlockBattlePassPremiumAsync().Detach(); },
      [&] { backend().CompleteQuestAsync(any(data.questData)->questId).Detach(); },
      [&] { backend().UpgradeInventoryItemAsync(any.Item()).Detach(); },
      [&] { backend().DeletePurchasedInventoryItemAsync(any.Item()).Detach(); },
      [&] {
        const Asset<CharacterData> hero = any(data.characterData);
        backend().SetCharacterItemAsync(hero->characterId, any(hero->itemSlots), any.Item()).Detach();
      },
      [&] {
        backend().Craft_FuseAsync(any.Item(), {any.Item(), any.Item(), any.Item()}).Detach();
      },
      [&] {
        backend()
            .Craft_RecipeAsync(any(CraftRecipeCatalog::Singleton->All())->recipeId, {any.Item(), any.Item()})
            .Detach();
      },
      [&] {
        const int map = any(data.mapInfoData)->mapId;
        backend()
            .CompleteGameSessionAsync({.won = random.Range(0, 1) == 1,
                                       .mapId = map,
                                       .characterId = 1,
                                       .monstersKilled = 9,
                                       .gainedGold = 50})
            .Detach();
      },
      [&] { ProgressionAccount::OpenDailyChest(); },
      [&] { MonetizationManager::Earn("DM", 3); },
      [&] { (void)MonetizationManager::TryPay("GO", 40); },
      [&] {
        if (MailboxState::Items().size() > 20) return;
        anna([&] { OfflineMailHandler::Deliver("Gold", "", 0, {{"Currency", "GO", 70}}, "GM", "GM"); });
        backend().Mail_ListInboxAsync().Detach();
      },
      [&] { backend().Mail_MarkReadAsync(any.Letter().inboxId).Detach(); },
      [&] { backend().Mail_ClaimAsync(any.Letter()).Detach(); },
      [&] { backend().Mail_DeleteAsync(any.Letter().inboxId).Detach(); },
      [&] {
        const QString payment = QString::number(random.Range(1, 1000));
        backend().RedeemIapPurchaseAsync(any(data.purchasableItems)->itemId, "Shop", payment, "").Detach();
      },
      [&] {
        server.Prepare("auth/", any(std::vector{Trouble::Refuse, Trouble::LoseBefore, Trouble::LoseAfter}));
      },
      [&] { Play(.02 * random.Range(1, 20)); },
  };
  for (int i = 0; i < series; ++i) {
    for (int deed = 0; deed < 12; ++deed) any(deeds)();
    server.BeWell();
    Play(25);
    ASSERT_EQ(Differences(Stored(), anna(Stored)), "") << "series " << i;
    ASSERT_EQ(Differences(Letters(Result(backend().Mail_ListInboxAsync())),
                          anna([] { return Letters(OfflineMailHandler::ListInbox()); })),
              "")
        << "series " << i;
    ASSERT_LT(server.heard.size(), 300) << "it asks and asks";
    server.heard.clear();
    game.log.lines.clear();
  }
}

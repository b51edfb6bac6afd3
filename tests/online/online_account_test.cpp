// A player with a server: what he does here is the same there, whatever becomes of his requests.
#include "backend_manager.h"
#include "game_instance.h"
#include "game_test.h"
#include "monetization_manager.h"
#include "online_backend_service.h"
#include "optimistic_sync.h"
#include "player_save.h"
#include "server_login.h"
#include "stand_in_server.h"

class OnlineAccountTest : public GameTest {
 protected:
  using Trouble = StandInServer::Trouble;

  OnlineAccountTest() {
    *BackendManager::Service = std::make_unique<OnlineBackendService>(std::make_unique<LineToStandIn>(server));
  }

  template <class T> T Result(const Task<T>& task) {
    const auto result = std::make_shared<std::optional<T>>();
    [](Task<T> task,
       std::shared_ptr<std::optional<T>> result) -> Task<> { *result = co_await task; }(task, result).Detach();
    for (int i = 0; i < 100 && !*result; ++i) Play(.02);
    return result->value();
  }

  // All that a server tells of an account, as this game has it.
  static QMap<QString, int> Numbers() {
    QMap<QString, int> all{{"level", PlayerSave::GetCharacterLevel(1)},
                           {"exp", PlayerSave::GetCharacterCurrentExp(1)},
                           {"hero", PlayerSave::GetSelectedCharacter()},
                           {"items", int(PlayerSave::GetInventoryItems().size())}};
    for (const Asset<Currency>& coin : GameInstance::Singleton->currencyData)
      all[coin->coinID] = PlayerSave::GetCurrency(coin->coinID);
    return all;
  }
  static void MakeRich() {
    MonetizationManager::SetCurrency("GO", 100'000);
    PlayerSave::SetCharacterCurrentExp(1, 100'000);
  }

  IBackendService& backend() { return **BackendManager::Service; }
  StandInServer server;
};

TEST_F(OnlineAccountTest, WhoSignsInHasHisAccountAndNothingOfAnotherOne) {
  server.Register("anna@eggs.example", "Eggs4ever!")([] { PlayerSave::SetPlayerName("Anna"), MakeRich(); });
  MonetizationManager::SetCurrency("GO", 7);
  PlayerSave::MarkCouponAsUsed("of somebody else");
  EXPECT_EQ(Result(backend().AccountLogin("anna@eggs.example", "wrong")).Reason, "invalid_credentials");
  EXPECT_EQ(PlayerSave::GetCurrency("GO"), 7);
  EXPECT_TRUE(Result(backend().AccountLogin("anna@eggs.example", "Eggs4ever!")).Success);
  EXPECT_EQ(PlayerSave::GetPlayerName(), "Anna");
  EXPECT_EQ(PlayerSave::GetCurrency("GO"), 100'000);
  EXPECT_FALSE(PlayerSave::IsCouponUsed("of somebody else"));
}

TEST_F(OnlineAccountTest, ARefusedDeedIsUndoneAndALaterGainStays) {
  const StandInServer::Account& anna = server.Register("anna@eggs.example", "Eggs4ever!");
  anna(MakeRich);
  ASSERT_TRUE(Result(backend().AccountLogin("anna@eggs.example", "Eggs4ever!")).Success);
  const QMap<QString, int> before = Numbers();
  server.Prepare("auth/character/levelup", Trouble::Refuse);
  EXPECT_TRUE(Result(backend().UpdateCharacterLevelUP(1)).Success);
  MonetizationManager::Earn("DM", 5);
  Play(1);
  QMap<QString, int> expected = before;
  expected["DM"] += 5;
  EXPECT_EQ(Numbers(), expected);
  expectedErrors = {"OptimisticSync: CharacterLevelUp was refused (refused); undid 1 local change(s)."};
}

// Anything at any time, with refusals in between: at rest the account is the same here and there.
TEST_F(OnlineAccountTest, BothSidesAreTheSameAtRest) {
  const StandInServer::Account& anna = server.Register("anna@eggs.example", "Eggs4ever!");
  anna(MakeRich);
  ASSERT_TRUE(Result(backend().AccountLogin("anna@eggs.example", "Eggs4ever!")).Success);
  const GameInstance& data = *GameInstance::Singleton;
  Random random(7);
  const auto any = [&](const auto& list) { return list[random.Range(0, int(list.size()) - 1)]; };
  const std::vector<std::function<void()>> deeds{
      [&] { backend().UpdateCharacterLevelUP(any(data.characterData)->characterId).Detach(); },
      [&] { backend().UpdateSelectedCharacterAsync(any(data.characterData)->characterId).Detach(); },
      [&] { backend().ChangePlayerNameAsync("Anna " + QString::number(random.Range(1, 99))).Detach(); },
      [&] { backend().ChangePlayerIconAsync(any(data.iconItems)->iconId).Detach(); },
      [&] { backend().PurchaseShopItemAsync(*any(data.shopData)).Detach(); },
      [&] { backend().UnlockBattlePassPremiumAsync().Detach(); },
      [&] {
        backend()
            .CompleteGameSessionAsync(
                {.won = true, .mapId = 1, .characterId = 1, .monstersKilled = 9, .gainedGold = 50})
            .Detach();
      },
      [&] { server.Prepare("auth/", Trouble::Refuse); },
      [&] { Play(.02); },
  };
  for (int series = 0; series < 40; ++series) {
    for (int i = 0; i < 12; ++i) any(deeds)();
    Play(.5);
    ASSERT_EQ(Numbers(), anna(Numbers)) << "series " << series;
  }
  EXPECT_EQ(PlayerSave::GetPlayerName(), anna([] { return PlayerSave::GetPlayerName(); }));
  for (const Log::Line& line : game.log.lines)
    if (line.level != Log::Level::Info) expectedErrors.push_back(line.who + ": " + line.text);
}

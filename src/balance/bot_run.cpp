#include "bot_run.h"

#include "base_seen_by_monsters.h"
#include "defensive_account.h"
#include "defensive_rules.h"
#include "favorite_cards.h"
#include "game_instance.h"
#include "juice_manager.h"
#include "player_save.h"
#include "playtest_bot.h"
#include "progression_account.h"
#include "run_recorder.h"
#include "run_scene.h"

namespace {

constexpr float readingStep = .1f;  // s per frame while the bot reads cards

template <class T> Asset<T> Named(const QList<Asset<T>>& all, QString T::*field, const QString& name) {
  for (const Asset<T>& one : all)
    if ((*one).*field == name) return one;
  throw std::runtime_error("there is no " + name.toStdString());
}

int RunIndexOf(const BotRunSetup& setup) {  // one higher in each hero's next run, if they take turns
  return setup.seed / int(GameInstance::Singleton->characterData.size());
}

// The towers that get the level `setup.towers`: the starter towers, then random others until there are
// `setup.kinds`. 0: all.
QStringList TowersOf(const CharacterData& hero, const BotRunSetup& setup) {
  QStringList first, others;
  for (const Asset<StructureData>& tower : DefensiveAccount::Towers())
    (DefensiveRules::IsStarterTower(tower->id.toStdString()) ? first : others) << tower->id;
  if (setup.kinds < 1) return first + others;
  return first + DrawCards(others, setup.kinds - int(first.size()), hero, RunIndexOf(setup));
}

// Gives the account the hero and the base that `setup` describes.
void SetUpAccountFor(const CharacterData& hero, const BotRunSetup& setup) {
  const int id = hero.characterId;
  PlayerSave::SetCharacterLevel(id, setup.level);
  for (const StatUpgrade& upgrade : hero.statUpgrades)
    PlayerSave::SetCharacterUpgradeLevel(id, upgrade.statType, setup.upgrades);
  if (setup.towers > 0)
    for (const QString& tower : TowersOf(hero, setup))
      ProgressionAccount::SetItemLevel(PieceKind::Torre, tower, setup.towers);
  ProgressionAccount::SetItemLevel(PieceKind::Nucleo, DefensiveRules::CoreId, setup.core);
  PlayerSave::SetArrowElements(setup.element);
  if (!setup.pet.isEmpty())
    ProgressionAccount::SetItemLevel(PieceKind::Mascota, setup.pet, std::max(setup.towers, 1));
  if (setup.gear.isEmpty()) return;
  const QStringList tiers = setup.gear.split('/');
  for (int i = 0; i < hero.itemSlots.size(); ++i) {
    const QString& slot = hero.itemSlots[i];
    const auto item = Named(GameInstance::Singleton->inventoryItems, &InventoryItem::slot, slot);
    PlayerSave::AddInventoryItem(
        {.uniqueItemGuid = slot, .itemId = item->itemId, .rarityTierId = tiers[i % tiers.size()], .upgrades = {}});
    PlayerSave::SetCharacterSlotItem(id, slot, slot);
  }
}

}  // namespace

RunRecord PlayRun(const BotRunSetup& setup) {
  Game game(setup.seed);
  const CurrentGameScope playing(game);
  const GameInstance& data = *GameInstance::Singleton;
  JuiceManager::Instance->settings.juiceEnabled = false;
  const Asset<CharacterData> hero = Named(data.characterData, &CharacterData::characterName, setup.hero);
  PlayerSave::SetSelectedCharacter(hero->characterId);
  SetUpAccountFor(*hero, setup);
  InstallBaseDefence();
  AddMapScenes();
  StartRunOnMap(Named(data.mapInfoData, &MapInfoData::scene, setup.map));

  RunRecorder recorder(setup);
  PlaytestBot bot(setup.style, ~std::uint32_t(setup.seed));
  if (setup.style == Style::Plays) bot.favorites = ChooseBotFavorites(*hero, RunIndexOf(setup));
  if (setup.style == Style::Builds)
    bot.favorites = setup.tower.isEmpty()
                        ? DrawCards(BaseBuilderBot::BuildableTowerIds(), 1, *hero, RunIndexOf(setup))
                        : QStringList{setup.tower};
  bot.avoidedStructure = setup.without;
  bot.favorites.removeAll(setup.without);
  bot.preferredDawnCard = setup.gift;
  recorder.RecordBotFavorites(bot.favorites);
  bot.onCardTaken = [&](const PerkCardInfo& card) { recorder.RecordCard(card); };
  // Also limited by `game.real`, because a run may stay paused forever.
  while (!recorder.Record().isOver && game.gameplay.now < setup.patience && game.real.now < 2 * setup.patience) {
    bot.Act();
    recorder.RecordBaseSpending();
    game.RunFrame(bot.IsReadingCards() ? readingStep : setup.step);
    recorder.RecordProgress();
  }
  if (!recorder.Record().isOver) recorder.RecordRemainingMonsters();
  return recorder.Record();
}

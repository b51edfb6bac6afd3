#include "bot_levels.h"

#include "game_instance.h"
#include "gameplay_manager.h"
#include "match_sync.h"
#include "network.h"
#include "numbers.h"
#include "pvp_sync.h"

namespace {

bool HasPlayer(const Ref<CharacterEntity>& hero) { return bool(hero->object().Find<NetworkObject>()->input); }

int PlayersLevel(const std::vector<Ref<CharacterEntity>>& heroes) {
  int players = 0, levels = 0;
  for (const Ref<CharacterEntity>& hero : heroes)
    if (HasPlayer(hero)) ++players, levels += hero->GetCurrentLevel();
  return players ? Rounded(float(levels) / float(players)) : 1;
}

}  // namespace

void LearnByChance(const Ref<CharacterEntity>& bot) {
  const auto& all = GameInstance::Singleton->allStatPerkData;
  std::vector<int> open;
  for (int index = 0; index < int(all.size()); ++index)
    if (Run().CanLevelUpStatPerk(bot, all[index])) open.push_back(index);
  if (open.empty()) return;
  const int chosen = open[std::size_t(Game::Current().random.Range(0, int(open.size()) - 1))];
  const Lesson lesson{bot->object().Find<NetworkObject>()->id, chosen,
                      all[chosen]->GetRandomValue(PerkRarity::Common)};
  Run().SetPerkLevel(bot, all[chosen]);
  bot->ApplyStatPerkValue(all[chosen], lesson.value);
  matchSync->SyncPerkChosen(bot, PerkKind::StatPerk, chosen);
  std::vector<Lesson> lessons = (*PvpSync::Instance)->lessons;
  lessons.push_back(lesson);
  (*PvpSync::Instance)->lessons = lessons;
}

void RaiseBots() {
  if (Run().xpToNextLevel.isEmpty()) return;
  std::vector<Ref<CharacterEntity>> heroes = FindAll<CharacterEntity>();
  std::erase_if(heroes, [](const Ref<CharacterEntity>& hero) { return !hero->IsValid(); });
  const int level = PlayersLevel(heroes);
  for (const Ref<CharacterEntity>& bot : heroes)
    while (!HasPlayer(bot) && bot->HasAuthority() && bot->GetCurrentLevel() < level &&
           bot->GetXPToNextLevel() > 0) {
      bot->AddXP(std::max(bot->GetXPToNextLevel() - bot->GetCurrentXP(), 1));
      LearnByChance(bot);
    }
}

void RecallLessons(CharacterEntity& bot) {
  std::vector<Lesson> lessons = (*PvpSync::Instance)->lessons;
  std::erase_if(lessons,
                [id = bot.object().Find<NetworkObject>()->id](const Lesson& one) { return one.hero != id; });
  const auto& all = GameInstance::Singleton->allStatPerkData;
  std::erase_if(lessons, [&](const Lesson& one) { return !all.value(one.perk); });
  if (lessons.empty()) return;
  CharacterStatsComponent& stats = *bot.characterStatsComponent;
  const auto health = float(bot.NetHP), energy = float(bot.NetMP), shield = float(bot.NetShield);
  stats.Initialize(bot.characterData);
  std::map<int, int> levels;
  for (const Lesson& one : lessons) {
    Run().SetPerkLevelTo(bot, all[one.perk], ++levels[one.perk]);
    bot.ApplyStatPerkValue(all[one.perk], std::clamp(one.value, 0.f, all[one.perk]->maxCommon));
  }
  stats.AdoptReplicatedVitals(health, energy, shield);
}

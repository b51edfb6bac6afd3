#include "staging.h"

#include "camera_to_png.h"
#include "character_controller_component.h"
#include "driver.h"
#include "drop_pool.h"
#include "game_instance.h"
#include "gameplay_manager.h"
#include "language_manager.h"
#include "local_network.h"
#include "monster_entity.h"
#include "monster_pool.h"
#include "monster_skill_runner.h"
#include "run_day.h"
#include "run_services.h"
#include "sky.h"
#include "ui_gameplay.h"
#include "views.h"
#include "world_templates.h"

namespace {

using Words = Driver::Words;

GameplayManager& Run() { return **GameplayManager::Singleton; }

void SpawnMonsters(Words& words) {
  const QString kind = words.Next();
  const int count = int(words.Number());
  const Vector3 offset{float(words.Number()), 0, float(words.Number())};
  const Vector3 centre = Run().character->object().Position() + offset;
  for (int i = 0; i < count; ++i)
    Run().SpawnMonster({{kind}}, 1, 1, centre + Game::Current().random.InDisc() * std::sqrt(float(i)) * .6f);
}

Ref<MonsterEntity> Latest(const QString& kind) {
  Ref<MonsterEntity> latest;
  for (const Ref<GameObject>& object : Run().ActiveMonstersList) {
    const Ref<MonsterEntity> monster = object->Find<MonsterEntity>();
    if (monster && monster->IsActiveMonster() && monster->data.name() == kind) latest = monster;
  }
  if (!latest) throw std::runtime_error("no " + kind.toStdString() + " is alive");
  return latest;
}

void Wound(Words& words) {
  const Ref<MonsterEntity> monster = Latest(words.Next());
  monster->ApplyDamage(float(words.Number()), false);
}

void Cast(Words& words) {
  const Ref<MonsterEntity> monster = Latest(words.Next());
  const Vector3 aim = Run().character->object().Position() - monster->object().Position();
  monster->SkillRunner()->Cast(int(words.Number()), aim);
}

void HoldLight(Words& words) {
  for (const Ref<RunDay>& day : FindAll<RunDay>()) day->SetEnabled(false);
  sky->Turn(words.Next() == "night" ? times::night : times::day);
}

void Calm(Words&) {
  for (const Ref<MonsterEntity>& monster : FindAll<MonsterEntity>())
    (*MonsterPool::Instance)->Release(monster->object());
  Run().character->ApplyHealHP(int(Run().character->GetMaxHP()));
  Run().character->characterAttackComponent->StopAutoAttack();
}

void ExpectHeroes(Words& words) {
  const std::vector<Ref<CharacterEntity>> heroes = FindAll<CharacterEntity>();
  const double count = words.Number(), apart = words.isEmpty() ? 0 : words.Number();
  if (double(heroes.size()) != count) throw std::runtime_error("there are " + std::to_string(heroes.size()));
  const Ref<CharacterEntity> own = Run().character;
  for (const Ref<CharacterEntity>& hero : heroes) {
    const float distance = FlatDistance(hero->object().Position(), own->object().Position());
    if (hero != own && distance < apart)
      throw std::runtime_error("one is " + std::to_string(distance) + " m away");
  }
}

template <class T> Asset<T> Named(const QList<Asset<T>>& all, const QString& name) {
  const auto found = std::ranges::find(all, name, &Asset<T>::name);
  return found == all.end() ? Asset<T>() : *found;
}

void Learn(Words& words) {
  const QString name = words.Next();
  const int level = int(words.Number());
  if (const auto perk = Named(GameInstance::Singleton->allSkillPerkData, name)) {
    Run().SetPerkLevelTo(Run().character, perk, level);
    Run().character->ApplySkillPerk(perk);
    return runScreen->UpdateSkillPerkUI();
  }
  const auto skill = Named(GameInstance::Singleton->allSkillData, name);
  if (!skill) throw std::out_of_range("there is no skill or perk '" + name.toStdString() + "'");
  for (int own = Run().GetBaseSkillLevel(skill) + 1; own < level; ++own) Run().LevelUpBaseSkill(skill);
}

void GainLevels(Words& words) {
  const CharacterStatsComponent& stats = *Run().character->characterStatsComponent;
  for (int left = int(words.Number()); left > 0; --left)
    Run().IncrementGainXP(stats.GetXPToNextLevel() - stats.CurrentXP);
}

void OfferCards(Words& words) {
  QList<PerkOffer> offers;
  const GameInstance& data = *GameInstance::Singleton;
  for (const QString& name : words) {
    const qsizetype before = offers.size();
    if (const auto perk = Named(data.allStatPerkData, name)) offers.push_back(perk);
    if (const auto perk = Named(data.allSkillPerkData, name)) offers.push_back(perk);
    if (const auto skill = Named(data.allSkillData, name)) offers.push_back(skill);
    if (offers.size() == before) throw std::out_of_range("there is no skill or perk '" + name.toStdString() + "'");
  }
  if (!Run().IsRunnerActive()) Run().PauseGame();
  (*UIGameplay::Singleton)->levelUps->PerkView()->Show(Run().character, offers, Run().IsRunnerActive());
}

void Survive(Words& words) {
  Run().winCondition = WinCondition::SurvivalTime;
  Run().SetTimeRemaining(int(words.Number()));
}

void UseLocalNetwork(Words&) {
  static LocalNetwork network;  // outlives the game and its line
  runner->connect = [] { return network.Connect(); };
  Game::Current().drawing.push_back([] { network.Advance(Game::Current().real.delta); });
}

const Template& TemplateNamed(const QString& name) {
  const Template* const found = Template::Named(name.toStdString());
  if (!found) throw std::runtime_error("there is no " + name.toStdString());
  return *found;
}

Vector3 BesideHero(Words& words) {
  return Run().character->object().Position() + Vector3{float(words.Number()), 0, float(words.Number())};
}

void DropLoot(Words& words) {
  const Template& kind = TemplateNamed(words.Next());
  const int count = int(words.Number()), value = int(words.Number());
  const Vector3 centre = BesideHero(words);
  for (int i = 0; i < count; ++i)
    DropPool::Spawn(kind, centre + Game::Current().random.InDisc() * std::sqrt(float(i)) * .4f)->SetValue(value);
}

void PutThing(Words& words) {
  const Template& kind = TemplateNamed(words.Next());
  const Vector3 place = BesideHero(words);
  PlaceThing(kind, place, Rotation::Yaw(Radians(float(words.Number()))));
}

void TakeSnapshot(Words& words) {
  const Ref<GameObject> object = GameObject::Create("snapshot");
  const auto tool = object->Add<CameraToPNG>();
  tool->savePath = words.Next();
  tool->renderTexture = {1600, 1200};
  tool->targetCamera = object->Add<CameraView>();
  tool->targetCamera->name = "snapshot";
  tool->targetCamera->camera.height = float(words.Number());
  tool->CaptureToPNG();
  Destroy(object);
}

void AfflictMonsters(Words& words) {
  const qsizetype kind = QStringList{"slow", "stun", "push", "burn"}.indexOf(words.Next());
  if (kind < 0) throw std::runtime_error("monsters suffer slow, stun, push or burn");
  const StatusEffect effect{StatusEffectKind(kind), float(words.Number()), float(words.Number())};
  const GameObject& hero = Run().character->object();
  for (const auto& monster : FindAll<MonsterEntity>())
    monster->ApplyStatusFromHit({}, NextHitId(), effect, hero.Position());
}

}  // namespace

void TeachStaging(Driver& driver) {
  driver.taught["language"] = [](Words& words) { LanguageManager::Instance->SetLanguage(words.Next()); };
  driver.taught["heroes"] = ExpectHeroes;
  driver.taught["learn"] = Learn;
  driver.taught["fall"] = [](Words&) { Run().character->characterStatsComponent->ReceiveDamage(1e9f); };
  driver.taught["levels"] = GainLevels;
  driver.taught["offer"] = OfferCards;
  driver.taught["survive"] = Survive;
  driver.taught["revival"] = [](Words& words) { runScreen->ShowRevivePanel(int(words.Number())); };
  driver.taught["network"] = UseLocalNetwork;
  driver.taught["spawn"] = SpawnMonsters;
  driver.taught["afflict"] = AfflictMonsters;
  driver.taught["light"] = HoldLight;
  driver.taught["calm"] = Calm;
  driver.taught["wound"] = Wound;
  driver.taught["cast"] = Cast;
  driver.taught["drop"] = DropLoot;
  driver.taught["put"] = PutThing;
  driver.taught["snapshot"] = TakeSnapshot;
  driver.taught["experience"] = [](Words& words) { Run().IncrementGainXP(int(words.Number())); };
  driver.taught["gold"] = [](Words& words) { Run().IncrementGainGold(int(words.Number())); };
  driver.taught["hurt"] = [](Words& words) { Run().character->ReceiveDamage(float(words.Number())); };
  driver.taught["place"] = [](Words& words) {
    const Vector3 place{float(words.Number()), 0, float(words.Number())};
    Run().character->object().Find<CharacterControllerComponent>()->Teleport(place, false);
  };
  driver.taught["scene"] = [](Words& words) { Game::Current().scenes.Load(words.Next().toStdString())->Begin(); };
  driver.taught["zoom"] = [](Words& words) { CameraView::Named()->camera.height = float(words.Number()); };
  driver.taught["clock"] = [](Words& words) { Run().SetTimeRemaining(int(words.Number())); };
}

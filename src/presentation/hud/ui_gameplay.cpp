#include "ui_gameplay.h"

#include "event_bus.h"
#include "gameplay_manager.h"
#include "golden_egg.h"
#include "hero_hands.h"
#include "input.h"
#include "monster_entity.h"
#include "perk_choice.h"
#include "portraits.h"
#include "skill_hands.h"
#include "views.h"

namespace {

constexpr float comboPause = 1.2f;   // s from kill to kill
constexpr double messageTime = 2.5;  // s

}  // namespace

void UIGameplay::Awake() {
  *runScreen = *Singleton = *this;
  levelUps = object().Add<LevelUpFlow>();
  endings = object().Add<RunEndings>();
}

void UIGameplay::OnEnable() {
  EventBus::Subscribe<&UIGameplay::OnHealth>(*this);
  EventBus::Subscribe<&UIGameplay::OnExperience>(*this);
  EventBus::Subscribe<&UIGameplay::OnKills>(*this);
  EventBus::Subscribe<&UIGameplay::OnGold>(*this);
  EventBus::Subscribe<&UIGameplay::OnTick>(*this);
}

void UIGameplay::OnDisable() {
  EventBus::Unsubscribe<&UIGameplay::OnHealth>(*this);
  EventBus::Unsubscribe<&UIGameplay::OnExperience>(*this);
  EventBus::Unsubscribe<&UIGameplay::OnKills>(*this);
  EventBus::Unsubscribe<&UIGameplay::OnGold>(*this);
  EventBus::Unsubscribe<&UIGameplay::OnTick>(*this);
}

void UIGameplay::SetCharacterEntity(const Ref<CharacterEntity>& next) {
  hero = next;
  hands = hero->object().Find<HeroHands>();
  if (!hands) hands = hero->object().Add<HeroHands>();
  if (!hero->object().Find<SkillHands>()) hero->object().Add<SkillHands>();
  portrait = FigureOf(*hero->characterModel);
}

void UIGameplay::OnHealth(const PlayerHealthChangedEvent& event) {
  if (event.Target != hero) return;
  const int now = int(std::ceil(event.CurrentHP));
  if (now < health) combo = 0;
  health = now;
  fullHealth = std::max(1, int(std::ceil(event.MaxHP)));
}

void UIGameplay::OnExperience(const PlayerEXPChangeEvent& event) {
  if (event.Target != hero) return;
  level = event.NewLevel;
  nextLevel = event.NextLevelXP > 0 ? float(event.CurrentXP) / float(event.NextLevelXP) : 0;
}

void UIGameplay::OnKills(const MonstersKilledChangedEvent& event) {
  combo += event.TotalKilled - kills;
  bestCombo = std::max(bestCombo, combo);
  kills = event.TotalKilled;
  lastKill = match().now;
}

void UIGameplay::Update() {
  const GameplayManager& run = **GameplayManager::Singleton;
  if (match().now - lastKill > comboPause) combo = 0;
  if (hands) dashRest = hands->DashRest();
  upgradePoints = levelUps->upgradeAmount;
  dashPause = HeroHands::dashPause;
  isNight = secondsLeft * 2 < run.GetSurvivalTime();
  untilDawn = run.winCondition == WinCondition::SurvivalTime;
  bossComes = match().now < bossMessageEnd;
  ShowBoss();
  ShowSkills();
  PointToTreasure();
  if (input->keys.Pressed(Qt::Key_Escape) || input->keys.Pressed(Qt::Key_P)) Pause();
  if (input->keys.Pressed(Qt::Key_L)) Learn();
}

void UIGameplay::ShowBoss() {
  const Ref<MonsterEntity> monster =
      finalBoss && finalBoss->IsActive() ? finalBoss->Find<MonsterEntity>() : Ref<MonsterEntity>();
  const bool lives = monster && monster->Health()->CanBeHit();
  boss = lives ? monster->data->monsterName : "";
  bossHealth = lives ? monster->GetCurrentHP() / monster->Health()->MaxHp() : 0;
}

void UIGameplay::ShowSkills() {
  if (!hero || !hero->characterData) return;
  energy = hero->GetCurrentMP() / std::max(hero->GetMaxMP(), 1.f);
  const CharacterAttackComponent& attack = *hero->characterAttackComponent;
  attacksByHand = !attack.IsAutomaticAttack();
  mostShots = attack.UsesAmmo() ? attack.MaxAmmo() : 0;
  shots = attack.CurrentAmmo();
  nextShot = attack.AmmoRechargeProgress();
  QList<SkillSlot> row;
  for (int i = 0; i < std::min<int>(int(hero->characterData->skills.size()), SkillHands::mostSkills); ++i) {
    const SkillData& skill = *hero->characterData->skills[i];
    row.push_back({SkillHands::StickOf(i), IconOf(skill.icon), KeyName(SkillHands::KeyOf(i)),
                   attack.GetSkillCooldownRemaining(i), float(std::max(skill.cooldown, 1)), int(skill.manaCost),
                   hero->GetCurrentMP() >= skill.manaCost});
  }
  skills = row;
}

void UIGameplay::PointToTreasure() {
  constexpr float margin = .07f;  // share of the window
  hasTreasure = false;
  const Ref<CameraView> view = CameraView::Named();
  if (!view) return;
  game().world.ForEach<GoldenEgg>([&](const GoldenEgg& egg) {
    const QPointF place = view->Seen().OnScreen(egg.object().Position());
    treasureX = std::clamp(float(place.x()), margin, 1 - margin);
    treasureY = std::clamp(float(place.y()), 2.5f * margin, 1 - margin);
    hasTreasure = treasureX != float(place.x()) || treasureY != float(place.y());
  });
}

void UIGameplay::Dash() {
  Do([&] { hands->Dash(); });
}

void UIGameplay::Pause() {
  Do([&] { endings->OnClickTogglePauseGame(); });
}

void UIGameplay::Learn() {
  Do([&] { levelUps->OnClickToChoicePowerUp(); });
}

void UIGameplay::ShowFinalBossMessage() { bossMessageEnd = match().now + messageTime; }

void UIGameplay::UpdateStatPerkUI() {
  GameplayManager& run = **GameplayManager::Singleton;
  QList<LearntPerk> learnt;
  for (const auto& [perk, level] : run.perkLevels().learnt)
    learnt.push_back({IconOf(perk->icon), level, level >= run.GetStatPerkMaxLevel(perk)});
  for (const auto& [perk, level] : run.skillLevels().learnt)
    learnt.push_back({IconOf(perk->icon), level, level >= perk->maxLevel});
  perks = learnt;
}

// What one sees over a run while it goes on.
#pragma once
#include "level_up_flow.h"
#include "record.h"
#include "run_endings.h"
#include "run_events.h"
#include "run_services.h"
#include "screen.h"

class HeroHands;

struct LearntPerk {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(int, level)
  FIELD(bool, isComplete)
  bool operator==(const LearntPerk&) const = default;
};

struct SkillSlot {
  Q_GADGET
  FIELD(QString, stick)  // that aims it
  FIELD(QString, icon)
  FIELD(QString, key)
  FIELD(float, rest)   // s
  FIELD(float, pause)  // s
  FIELD(int, cost)
  FIELD(bool, payable)
  bool operator==(const SkillSlot&) const = default;
};

class UIGameplay : public Screen, public RunScreen {
  Q_OBJECT
  SHOWN(QString, portrait)  // a figure
  SHOWN(int, health)
  SHOWN(int, fullHealth, 1)
  SHOWN(int, shield)
  SHOWN(float, energy)  // 0 … 1
  SHOWN(int, secondsLeft)
  SHOWN(int, kills)
  SHOWN(int, gold)
  SHOWN(int, level)
  SHOWN(float, nextLevel)    // 0 … 1
  SHOWN(int, upgradePoints)  // to be spent when one likes
  SHOWN(int, backIn)         // s until the own hero gets up again; 0: he stands
  SHOWN(int, combo)
  SHOWN(float, dashRest)   // s
  SHOWN(float, dashPause)  // s
  SHOWN(bool, isNight)
  SHOWN(bool, untilDawn)    // else until the boss falls
  SHOWN(bool, hasTreasure)  // out of sight
  SHOWN(float, treasureX)   // where to, as shares of the window
  SHOWN(float, treasureY)
  SHOWN(bool, bossComes)
  SHOWN(QString, boss)      // its name; none: there is no boss
  SHOWN(float, bossHealth)  // 0 … 1
  SHOWN(bool, attacksByHand)
  SHOWN(int, shots)  // that are left, if they are few
  SHOWN(int, mostShots)
  SHOWN(float, nextShot)  // 0 … 1
  ROWS(LearntPerk, perks, icon)
  ROWS(SkillSlot, skills, stick)

 public:
  static inline const PerGame<Ref<UIGameplay>> Singleton;

  int bestCombo = 0;  // kills, each soon after the one before, and unhurt

  Ref<LevelUpFlow> levelUps;
  Ref<RunEndings> endings;

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

  Q_INVOKABLE void Dash();
  Q_INVOKABLE void Pause();
  Q_INVOKABLE void Learn();

  // What the run asks for
  void SetCharacterEntity(const Ref<CharacterEntity>& next) override;
  Ref<CharacterEntity> GetCharacterEntity() const override { return hero; }
  void DisplayEndGameScreen(bool won) override { endings->DisplayEndGameScreen(won); }
  void HideEndGameScreen() override { endings->HideEndGameScreen(); }
  void HidePauseMenu() override { endings->HidePauseMenu(); }
  void ShowReviveButton(bool on) override { endings->ShowReviveButton(on); }
  void HideRevivePanel() override { backIn = 0; }
  void ShowRevival(const Ref<CharacterEntity>& fallen, int seconds) override {
    if (fallen == hero) backIn = seconds;
  }
  void ShowFinalBossMessage() override;
  void SetFinalBoss(const Ref<GameObject>& next) override { finalBoss = next; }
  void OnLevelUpChoicePowerUp() override { levelUps->OnLevelUpChoicePowerUp(); }
  void GrantPerkChoice() override { levelUps->GrantPerkChoice(); }
  void UpdateStatPerkUI() override;

 private:
  void OnHealth(const PlayerHealthChangedEvent& event);
  void OnExperience(const PlayerEXPChangeEvent& event);
  void OnKills(const MonstersKilledChangedEvent& event);
  void OnGold(const GoldChangedEvent& event) { gold = event.TotalGold; }
  void OnTick(const GameTimerTickEvent& event) { secondsLeft = event.SecondsElapsed; }
  void ShowSkills();
  void PointToTreasure();
  void ShowBoss();

  Ref<CharacterEntity> hero;
  Ref<HeroHands> hands;
  Ref<GameObject> finalBoss;
  double lastKill = -9, bossMessageEnd = 0;  // s of the match
};

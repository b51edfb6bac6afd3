// The screen of a run, as the run reaches it. It binds this player's hero to the controls and to the pieces that
// show him, which all lie on its object, and passes on to them what the run asks for. By itself it draws the
// walking stick, the buttons for pause and upgrade, and what is said of missing mana.
#pragma once
#include "level_up_flow.h"
#include "map_data.h"
#include "run_endings.h"
#include "run_screen.h"
#include "screen.h"

class AttackAmmoWidget;
class AttackJoystick;
class BossDisplay;
class ControlsHint;
class HeroPanel;
class PCInputController;
class PCSkillController;
class PerkSlots;
class PvpRoster;
class SkillJoystick;
class SkillRow;
class UIGameplayHud;

class UIGameplay : public Screen, public RunScreen {
  Q_OBJECT
  SHOWN(bool, usesKeys)
  SHOWN(bool, isCutOff)    // the line to the others is being taken up again, and one reads so
  SHOWN(bool, showsCards)  // of a level-up
  SHOWN(QString, insufficientMPText)
  SHOWN(bool, showsUpgradeButton)
  SHOWN(bool, canUpgrade)
  SHOWN(int, upgradePoints)
  SHOWN(QString, upgradeKey)

 public:
  static inline const PerGame<Ref<UIGameplay>> Singleton;

  Ref<CharacterEntity> characterEntity;

  Ref<PCInputController> pcInputController;
  Ref<PCSkillController> pcSkillController;
  std::vector<Ref<SkillJoystick>> skillJoysticks;  // the attack's is the last
  Ref<AttackJoystick> attackJoystick;
  Ref<AttackAmmoWidget> ammoWidget;

  Ref<UIGameplayHud> Hud;
  Ref<HeroPanel> heroPanel;
  Ref<SkillRow> skillRow;
  Ref<PerkSlots> perkSlots;
  Ref<BossDisplay> bossDisplay;
  Ref<PvpRoster> roster;
  Ref<LevelUpFlow> levelUps;
  Ref<RunEndings> endings;

  void SetMap(const Asset<MapInfoData>& map);
  void DisplayMPInsufficientMessage(const QString& message);
  void UpdateSkillIcons();
  static QString TimeText(int seconds);  // as this run writes its clock

  Q_INVOKABLE void OnClickTogglePauseGame();
  Q_INVOKABLE void OnClickToChoicePowerUp();

  // What the run asks for
  void SetCharacterEntity(const Ref<CharacterEntity>& entity) override;
  Ref<CharacterEntity> GetCharacterEntity() const override { return characterEntity; }
  void ShowFinalBossMessage() override;
  void SetFinalBoss(const Ref<GameObject>& boss) override;
  void HideBossHealth() override;
  void UpdateSkillPerkUI() override;
  void UpdateStatPerkUI() override;
  std::optional<int> SkillSlots() const override;
  std::optional<int> StatSlots() const override;
  void DisplayEndGameScreen(bool won) override { endings->DisplayEndGameScreen(won); }
  void HideEndGameScreen() override { endings->HideEndGameScreen(); }
  void HidePauseMenu() override { endings->HidePauseMenu(); }
  void ShowReviveButton(bool on) override { endings->ShowReviveButton(on); }
  void ShowRevivePanel(int seconds) override { endings->ShowRevivePanel(seconds); }
  void HideRevivePanel() override { endings->HideRevivePanel(); }
  void ShowRevival(const Ref<CharacterEntity>& fallen, int seconds) override;
  void NotifyCharacterSpawned(const Ref<CharacterEntity>& hero) override;
  void NotifyCharacterDespawned(const Ref<CharacterEntity>& hero) override;
  void UpdateAllyMiniHud(const Ref<CharacterEntity>& hero, float health) override;
  void OnLevelUpChoicePowerUp() override { levelUps->OnLevelUpChoicePowerUp(); }
  void GrantPerkChoice() override { levelUps->GrantPerkChoice(); }

  void Awake() override;
  void Update() override;

 private:
  void AddControls();

  Ref<ControlsHint> controlsHint;
  double messageEnd = 0;  // s of game time
};

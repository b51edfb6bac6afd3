// What a run asks of modules that come later in the map. Each fills its part in (provided.h); where nobody does,
// the answers here hold: those of a run that is played alone, without a screen.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "per_game.h"
#include "perk_data.h"
#include "provided.h"
#include "task.h"
#include "vector.h"

class CharacterEntity;
class GameObject;

// The in-run screen.
struct RunScreen {
  virtual ~RunScreen() = default;
  virtual void SetCharacterEntity(const Ref<CharacterEntity>&) {}
  virtual Ref<CharacterEntity> GetCharacterEntity() const { return {}; }  // whom it shows
  virtual void DisplayEndGameScreen(bool /*won*/) {}
  virtual void HideEndGameScreen() {}
  virtual void ShowReviveButton(bool) {}
  virtual void ShowRevivePanel(int /*seconds*/) {}  // for the own hero
  virtual void HideRevivePanel() {}
  virtual void ShowRevival(const Ref<CharacterEntity>&, int /*seconds until he is back*/) {}
  virtual void ShowFinalBossMessage() {}
  virtual void SetFinalBoss(const Ref<GameObject>&) {}
  virtual void HideBossHealth() {}
  virtual void HidePauseMenu() {}
  virtual void OnLevelUpChoicePowerUp() {}  // shows the cards
  virtual void GrantPerkChoice() {}         // what a level brings, without the level: cards, a point or a gift
  virtual void UpdateSkillPerkUI() {}
  virtual void UpdateStatPerkUI() {}
  virtual std::optional<int> SkillSlots() const { return {}; }  // none: as many as one likes
  virtual std::optional<int> StatSlots() const { return {}; }
  virtual void NotifyCharacterSpawned(const Ref<CharacterEntity>&) {}
  virtual void NotifyCharacterDespawned(const Ref<CharacterEntity>&) {}
  virtual void UpdateAllyMiniHud(const Ref<CharacterEntity>&, float /*health, 0 … 1*/) {}
};
inline const PerGame<Provided<RunScreen>> runScreen;

// Cards of another kind, for scenes that have them: they are shown instead of the screen's own.
struct CardPanel {
  virtual ~CardPanel() = default;
  virtual void OnLevelUp() {}
};
inline const PerGame<Provided<CardPanel>> cardPanel;

// What the game around the run does when one ends.
struct RunOwner {
  virtual ~RunOwner() = default;
  virtual int CurrentMapId() const { return 0; }
  virtual Task<> EndGameAsync(bool /*won*/) { co_return; }
  virtual void ReturnToMainMenu() {}
  virtual void CloseLoadingScreen() {}
};
inline const PerGame<Provided<RunOwner>> runOwner;

enum class PerkKind { SkillPerk, StatPerk, BaseSkill };

// The shared state of a run that several play.
struct MatchSync {
  virtual ~MatchSync() = default;
  virtual bool IsRunning() const { return false; }
  virtual bool IsLeader() const { return false; }
  virtual int TimerSecs() const { return 0; }
  virtual int WaveIndex() const { return 0; }
  virtual int WaveStartTimerSecs() const { return 0; }
  virtual void PublishWaveStart(int /*wave*/) {}
  virtual void ReportGold(int /*delta*/) {}
  virtual void ReportXP(int /*delta*/) {}
  virtual Task<bool> RequestSpendGold(int /*price*/) { co_return false; }  // whether the leader has booked it
  virtual void SyncSpawnDrop(const Ref<GameObject>& /*monster*/, bool /*isGold*/, Vector3, int /*amount*/) {}
  virtual void SyncGold(int /*total*/) {}
  virtual void SyncXP(int /*total*/) {}
  virtual void SyncMonsters(int /*total*/) {}
  virtual void SyncBossSpawned(const Ref<GameObject>&) {}
  virtual void SyncMonsterSkillCast(const Ref<GameObject>& /*monster*/, int /*skill*/, Vector3 /*aim*/,
                                    Vector3 /*origin*/) {}
  virtual void SyncTeamDefeat() {}
  virtual void SyncEndGame(bool /*won*/) {}
  virtual void NotifyStartReviveCountdown(const Ref<CharacterEntity>&, int /*seconds*/) {}
  virtual void NotifyReviveTick(const Ref<CharacterEntity>&, int /*seconds left*/) {}
  virtual void SyncPlayerAttack(const Ref<CharacterEntity>&, Vector3 /*direction*/, Vector3 /*origin*/,
                                int /*level*/) {}
  virtual void SyncPlayerUseSkill(const Ref<CharacterEntity>&, int /*skill*/, Vector3 /*aim*/,
                                  Vector3 /*direction*/, Vector3 /*origin*/, int /*level*/) {}
  virtual void SyncPlayerPerkShot(const Ref<CharacterEntity>&, const Asset<SkillPerkData>&, Vector3 /*direction*/,
                                  Vector3 /*origin*/, int /*level*/) {}
  // Perks go by their place among all of the game, a base skill by its place among the hero's.
  virtual void SyncPerkChosen(const Ref<CharacterEntity>&, PerkKind, int /*index*/) {}
  virtual void SyncPlayerDied(const Ref<CharacterEntity>&) {}
  virtual void SyncPlayerRevived(const Ref<CharacterEntity>&) {}
};
inline const PerGame<Provided<MatchSync>> matchSync;

// What plays a hero in a player's place. On his object.
class BotBrain {
 public:
  virtual ~BotBrain() = default;
  virtual bool IsDriving() const = 0;
};

// The rules of a match against others.
struct MatchRules {
  enum class Mode { TeamDeathmatch, Arena, BattleRoyale, Moba, GoalRush, CrystalRun, StarHunt, VaultRaid };

  virtual ~MatchRules() = default;
  virtual bool IsReady() const { return false; }
  virtual Mode GetMode() const { return Mode::TeamDeathmatch; }
  virtual QString BattleName() const { return {}; }  // of its mode, in the player's language
  virtual bool TeamsAssigned() const { return false; }
  virtual float ReviveDelay() const { return 0; }  // s
  virtual bool IsPreMatchLockActive() const { return false; }
  virtual float DamageTaken() const { return 1; }  // factor on what heroes suffer
  virtual int GetTeamScore(int /*team*/) const { return 0; }
  virtual void SetTeamScore(int /*team*/, int /*value*/) {}
  virtual void AddTeamScore(int /*team*/, int /*delta*/) {}
  virtual void AnnounceEliminationNow(const Ref<CharacterEntity>&) {}
  virtual void ForceCheckAlive() {}
  virtual void ScheduleRevive(const Ref<CharacterEntity>&) {}
  virtual void NotifyKill(const Ref<CharacterEntity>& /*killer*/, const Ref<CharacterEntity>& /*victim*/) {}
  virtual void OnPlayerDied(const Ref<CharacterEntity>&, Vector3 /*where*/) {}  // what a mode does besides
  virtual void ApplyPreMatchLockIfNeeded(const Ref<CharacterEntity>&) {}

  // Who fights along with the heroes: all are hit targets.
  virtual std::vector<Ref<GameObject>> Minions() const { return {}; }
  virtual std::vector<Ref<GameObject>> Towers() const { return {}; }
};
inline const PerGame<Provided<MatchRules>> matchRules;

// The defence of a base, which takes over the clock, the waves and the hero's death.
struct DefenceRun {
  virtual ~DefenceRun() = default;
  virtual bool Begin() { return false; }  // whether there is a day and night to begin
  virtual bool HandlesAvatarDeath() const { return false; }
  virtual void RustleBush(Vector3 /*near*/, float /*m at most*/) {}
};
inline const PerGame<Provided<DefenceRun>> defenceRun;

// Who tells the story.
struct Narrative {
  virtual ~Narrative() = default;
  virtual void OnFirstLevelUp() {}
  virtual void OnBossSpawn() {}
};
inline const PerGame<Provided<Narrative>> narrative;

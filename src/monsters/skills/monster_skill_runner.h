// Decides when its monster uses which skill, aims, warns, winds up and carries it out. Only the monster's
// authority decides; it tells the other peers, who replay the cast from the same aim and origin.
#pragma once
#include <optional>

#include "events.h"
#include "monster_hit_util.h"
#include "monster_skill.h"

// Where a cast goes. It is settled when the cast begins: its warning and its hits both follow from it.
struct CastAim {
  Vector3 ground;               // below the origin of its shots
  Vector3 dir;                  // flat, of length 1
  float distance = 0;           // m to the point that is aimed at
  Ref<GameObject> caster = {};  // a dash alone begins where he is by then, however he got there
};

Vector3 StrikePoint(const MonsterSkill& skill, int strike, const CastAim& aim);
// It fills in `duration` s, and is gone with `cast`.
void ShowTelegraph(const MonsterSkill& skill, const CastAim& aim, float duration, const std::stop_token& cast);

class MonsterSkillRunner : public Component {
 public:
  using Skill = Asset<MonsterSkill>;

  Event<> OnUseSkill;  // on every peer
  int LastSkillIndex = 0;

  // Every skill first waits for `initialDelay` and its cooldown.
  void Setup(const Ref<MonsterEntity>& owner, const QList<Skill>& skills, float initialDelay, bool isNetworked,
             bool isHost);
  void CancelRunning();
  void Hold(float seconds);  // it chooses nothing for so long
  Vector3 ShootOrigin() const;

  // `aim` leads from the monster to the point that it aims at.
  void Cast(int index, Vector3 aim);
  void ExecuteSkill_Remote(int skillIndex, Vector3 aim, std::optional<Vector3> originOverride, float elapsed);

  void Update() override;
  void OnDisable() override { CancelRunning(); }

 private:
  using HitSet = MonsterHitUtil::HitSet;
  struct Volley {
    Vector3 dir;
    ShotWave wave;
    float spread = 0;  // degrees
    Vector3 origin;
    bool keepsOrigin = false;  // else all but the first shot start where the monster is by then
  };

  // Choice and aim
  void TrackTarget(float seconds);
  void DecideAsBoss();
  bool IsReady(int index) const;
  std::optional<int> PickReadySkill();
  Ref<GameObject> TargetInRange(const MonsterSkill& skill) const;
  std::optional<Vector3> TryAim(const MonsterSkill& skill) const;

  // A cast
  Task<> ExecuteSkillRoutine(int index, Vector3 aim, Vector3 origin, bool authority, float elapsed, Stop stop);
  void Announce(const MonsterSkill& skill, const CastAim& aim, bool authority);
  bool GoesOn(const Stop& stop) const;

  // What it does
  Task<> FireWaveAsync(Skill skill, Volley volley, Stop stop);
  Task<> WavesAsync(Skill skill, Vector3 dir, Vector3 origin, Stop stop);
  void SpawnShot(const Skill& skill, Vector3 dir, Vector3 origin);
  void PlayShotSounds(const MonsterSkill& skill, Vector3 place);
  Task<> DelayedAudio(SoundName clip, float delay, Vector3 place, Stop stop);
  Task<> StrikesAsync(Skill skill, CastAim aim, bool authority, Stop stop);
  Task<> HitAround(Skill skill, Vector3 point, float radius, int moments, std::shared_ptr<HitSet> hit);
  Task<> ChargeAsync(Skill skill, Vector3 dir, Stop stop);
  void LayTrap(const MonsterSkill& skill, Vector3 origin) const;

  Ref<MonsterEntity> owner;
  QList<Skill> skills;
  bool isNetworked = false;
  bool decides = false;  // here, and there is something to decide
  bool leads = false;    // one of its skills aims ahead

  float startDelay = 0, busyLeft = 0;  // s
  std::vector<float> cooldown;         // s left, of each skill
  std::vector<int> ready;
  Ref<GameObject> trackedTarget;
  Vector3 trackedPosition, trackedVelocity;

  Stop casts;  // of all that run
  bool firstShot = false;
};

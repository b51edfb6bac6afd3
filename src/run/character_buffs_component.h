// Changes of a hero's stats that last for a while. Each ends by itself and takes back just what it has changed.
#pragma once
#include <vector>

#include "component.h"
#include "stat_type.h"

class CharacterEntity;
class CharacterStatsComponent;

enum class BuffCategory { Buff, Debuff };

struct ActiveBuff {
  StatType Type = {};
  BuffCategory Category = {};
  float Amount = 0;    // what it has really changed
  float Duration = 0;  // s of the match
  double ends = 0;
};

class CharacterBuffsComponent : public Component {
 public:
  // Only the size of an amount counts: a buff always helps, a debuff always harms.
  void ApplyMoveSpeedBuff(float amount, float duration) { Help(StatType::MoveSpeed, amount, duration); }
  void ApplyMoveSpeedDebuff(float amount, float duration) { Harm(StatType::MoveSpeed, amount, duration); }
  void ApplyAttackSpeedBuff(float amount, float duration) { Help(StatType::AttackSpeed, amount, duration); }
  void ApplyAttackSpeedDebuff(float amount, float duration) { Harm(StatType::AttackSpeed, amount, duration); }
  void ApplyDefenseBuff(float amount, float duration) { Help(StatType::Defense, amount, duration); }
  void ApplyDefenseDebuff(float amount, float duration) { Harm(StatType::Defense, amount, duration); }
  void ApplyDamageBuff(float amount, float duration) { Help(StatType::Damage, amount, duration); }
  void ApplyDamageDebuff(float amount, float duration) { Harm(StatType::Damage, amount, duration); }
  void ApplyShield(int amount, float duration = 0, bool isTemporary = false);
  void ApplyHealHp(int amount);

  int Count(BuffCategory category) const;       // that are active
  float Lent(StatType stat) const;              // what they add to it for a while, and below 0 what they take
  float LendAtMost(StatType stat, float most);  // takes back the rest, and says what they add now
  void ForgetAll() { active.clear(); }          // without undoing them, before he is used again

  void Awake() override;
  void Update() override;

 private:
  void Help(StatType stat, float amount, float duration);
  void Harm(StatType stat, float amount, float duration);
  void Begin(ActiveBuff buff, float told);
  void End(const ActiveBuff& buff);
  float Change(StatType stat, float by);

  Ref<CharacterEntity> characterOwner;
  Ref<CharacterStatsComponent> characterStatsComponent;
  std::vector<ActiveBuff> active;
};

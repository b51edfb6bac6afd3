// How a monster behaves in the defence of a base. It goes for the core, unless a hero comes near or a turret
// provokes it, and first breaks the barricade that stands before its goal. Flyers and those who spit move by
// themselves.
#pragma once
#include "defence_services.h"

class Siege {
 public:
  explicit Siege(MonsterEntity& monster) : monster(monster) {}

  void FindTraits();  // on the monster's object, for each life
  const Ref<SiegeTraits>& Traits() const { return traits; }
  bool IsFlying() const { return traits && traits->IsFlying(); }
  bool IsOn() const { return isOn; }  // there is a core to besiege

  // `best` is the nearest hero or summon, if any, `distance` metres away. It becomes what the monster goes for.
  void SelectKorvathTarget(Ref<GameObject>& best, float distance);
  void NotifyTurretHit(const Ref<DefendingTurret>& turret);
  void ResetKorvathTargets();

  bool IsTargetingCore() const { return bool(coreTarget); }
  bool IsChasingPlayer() const { return isChasingPlayer && !structureTarget; }
  const Ref<DefendedStructure>& StructureTarget() const { return structureTarget; }
  const Ref<DefendingTurret>& TurretTarget() const { return turretTarget; }
  float StructureDamageFactor() const;

  bool HasGoal() const { return structureTarget || coreTarget; }  // only then do the next two say anything
  Vector3 GoalPoint() const;
  float DistanceToGoalEdge() const;  // m

  bool Move(GameObject& target) { return traits && MoveByTraits(target); }  // false: it walks like any other
  int SpitsLaunched() const { return spitsLaunched; }

 private:
  bool IsDrawnInVain() const;
  Ref<DefendingTurret> PickTurretThreat();
  bool KeepsBarricade(const Ref<GameObject>& goal);
  bool FindsBarricade(const Ref<GameObject>& goal);
  void AttackTurret(const Ref<DefendingTurret>& turret);
  float Reach() const;  // m to a turret's edge
  void Shun(const Ref<DefendingTurret>& turret);
  void AttackStructure(const Ref<DefendedStructure>& structure);
  void ReleaseStructureTarget();

  bool MoveByTraits(GameObject& target);
  void Fly();
  void RangedAttack(GameObject& target);
  void SpitAt(GameObject& target);

  MonsterEntity& monster;
  Ref<SiegeTraits> traits;
  bool isOn = false, isChasingPlayer = false;
  Ref<DefendedCore> coreTarget;
  Ref<DefendedStructure> structureTarget;  // a barricade, or that of the turret. It knows of its attacker
  Ref<DefendingTurret> threat;             // draws it, also while a barricade keeps it off
  Ref<DefendingTurret> shunned;            // it couldn't get at that one
  Ref<DefendingTurret> turretTarget, provokedBy;
  Vector3 structureApproach;
  Ref<GameObject> blockerGoal;  // before which the barricade stood,
  int blockVersion = 0;         // and the layout at that time
  Vector3 waitsAt;              // before a turret
  int spitsLaunched = 0;
  double nextBlockCheck = 0, provokedUntil = 0, shunsUntil = 0, givesUpAt = 0, nextSpit = 0;  // s of the match
  double hopesUntil = 0, goesOnUntil = 0;  // the same: to get at what draws it; for the core, whatever draws it
};

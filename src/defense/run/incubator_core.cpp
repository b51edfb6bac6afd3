#include "incubator_core.h"

#include "audio_manager.h"
#include "core_glow.h"
#include "day_night_cycle.h"
#include "defensive_account.h"
#include "gameplay_manager.h"
#include "monster_entity.h"
#include "structure_look.h"
#include "take_up_ground.h"

void IncubatorCore::Awake() {
  Health = CoreHealth(maxHealth * DefensiveAccount::CoreHealthMultiplier());
  look = object().Add<StructureLook>();
  look->showsHealth = false;  // the screen has its bar
  glow = object().Add<CoreGlow>();
  TakeUpGround(object(), footprintRadius);
}

QString IncubatorCore::FigureNow() const {
  const float share = Health.Fraction();
  return figure + (share > .66f ? "" : share > .33f ? ", cracked" : ", broken");
}

Vector3 IncubatorCore::ApproachPoint(Vector3 from) const {
  const Vector3 way = from - Center();
  const Vector3 direction = FlatDistance(from, Center()) < .01f ? Vector3{0, 0, -1} : FlatDirection(way);
  return Center() + direction * (footprintRadius + contactReach / 2);
}

void IncubatorCore::ReceiveDamage(float amount) {
  if (Health.IsDestroyed()) return;
  const bool wasInDanger = IsInDanger(), hasFallen = Health.ApplyDamage(amount);
  EverDamaged |= amount > 0;
  if (amount > 0) {
    look->Strike();
    Sound(wasInDanger || !IsInDanger() ? "core-hit" : "core-danger");
    constexpr double peace = 6;  // s without a blow, after which it calls for help anew
    if (match().now - std::exchange(struck, match().now) > peace) Sound("core-alarm");
  }
  HealthChanged.Tell(Health.Current(), Health.Max());
  if (!hasFallen) return;
  WriteLog(Log::Level::Info, LogName(), "[IncubatorCore] El núcleo ha caído: derrota.");
  Destroyed.Tell();
  if (const Ref<GameplayManager>& run = *GameplayManager::Singleton) run->OnCoreDestroyed();
}

void IncubatorCore::Sound(const char* name) const { AudioManager::Singleton->PlayAudio(name, "vfx", Center()); }

float IncubatorCore::Repair(float amount) {
  const float gain = Health.Repair(amount);
  if (gain > 0) HealthChanged.Tell(Health.Current(), Health.Max());
  return gain;
}

void IncubatorCore::Update() {
  look->figure = &FigureNamed(FigureNow());
  glow->health = Health.Fraction();
  if (const Ref<DayNightCycle>& cycle = *DayNightCycle::Active)
    glow->ripe = float(cycle->Night()) / float(cycle->TotalNights());
  constexpr double siegeTick = .2;  // s
  if (!IsAlive() || match().now < nextSiegeTick) return;
  nextSiegeTick = match().now + siegeTick;
  SufferSiege();
}

void IncubatorCore::SufferSiege() {
  std::map<int, double> touching;
  const auto all = (*GameplayManager::Singleton)->ActiveMonstersList;  // a death changes it
  for (const Ref<GameObject>& one : all) {
    const Ref<MonsterEntity> monster = one ? one->Find<MonsterEntity>() : nullptr;
    if (!monster || !monster->IsActiveMonster() || !monster->IsTargetingCore()) continue;
    const float reach = footprintRadius + contactReach + monster->data->radius;
    if (FlatDistance(one->Position(), Center()) > reach) continue;
    const auto known = nextHits.find(one->number);
    double next = known == nextHits.end() ? 0 : known->second;
    if (match().now >= next) {
      next = match().now + monster->data->attackCooldown;
      const float damage = DayNightCycle::ToBase(monster->ContactDamage(), monster->IsFinalBoss());
      Struck.Tell(monster, damage);
      ReceiveDamage(damage);
      if (!IsAlive()) return;
    }
    touching[one->number] = next;
  }
  nextHits = std::move(touching);  // who comes back hits at once
}

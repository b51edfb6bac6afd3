// Whom a bot fights, and with what.
#include "aim.h"
#include "bot_brain_component.h"
#include "gameplay_manager.h"
#include "match_mode.h"
#include "run_kind.h"
#include "run_layers.h"

namespace {

constexpr float picture = 10;                                     // m that a player sees round himself
constexpr float oldFoe = 2;                                       // m that another one has to be nearer
constexpr float lesser = 2;                                       // m that a minion has to be nearer than a hero
constexpr float strikeHeight = .7f;                               // m
constexpr float leastGlobalPause = .35f, mostGlobalPause = .75f;  // s after a cast
constexpr float steadyHand = .25f, tremble = .06f;  // m by which he misses, and for each m of distance
constexpr float misjudged = 2.2f;                   // times as much, where he has to guess the distance too
constexpr LayerMask cover = 1 << layers::standing | 1 << layers::walls;

float RadiusOf(const GameObject& object) {
  const Ref<Collider> body = object.Find<Collider>();
  if (!body || object.Find<CharacterEntity>()) return 0;
  const Vector3 size = body->WorldBounds().Size();
  return std::max(size.x, size.z) / 2;
}

}  // namespace

// The foes

void BotBrainComponent::ChooseTarget() {
  nextTargetRefresh = match().now + targetRefreshInterval + game().random.Range(-.06f, .08f);
  const Target found = FindFoe();
  if (found.object == target.object) return;
  target = found;
  targetVelocity = {};
  targetSeen = 0;
}

// A hero in the picture, unless something that fights or stands along with them is worth more.
BotBrainComponent::Target BotBrainComponent::FindFoe() const {
  Target best;
  float least = picture;
  game().world.ForEach<CharacterEntity>([&](const CharacterEntity& foe) {
    if (&foe == &*owner || foe.IsDead() || !owner->IsEnemyOf(foe)) return;
    const float distance = FlatDistance(foe.object().Position(), Place());
    const float effort = distance + Reluctance(foe);
    if (distance > picture || effort >= least) return;
    least = effort;
    best = {foe.object()};
  });
  const auto look = [&](const std::vector<Ref<GameObject>>& all, float draw) {
    for (const Ref<GameObject>& one : all) {
      if (!one) continue;
      const Target other{one, RadiusOf(*one)};
      const float distance = FlatDistance(one->Position(), Place()) - other.radius;
      const float effort = distance - (best.object ? draw : 0);
      if (distance > picture || effort >= least || !IsWorthFighting(other)) continue;
      least = effort;
      best = other;
    }
  };
  const Ref<MatchMode>& mode = *MatchMode::Singleton;
  look(runKind->Minions(), -lesser);
  look(runKind->Towers(), mode ? mode->DrawOfTowers() : -lesser);
  return best;
}

// He stays with whom he fights, and likes to finish who is nearly done.
float BotBrainComponent::Reluctance(const CharacterEntity& foe) const {
  constexpr float weak = 3;  // m
  const float health = foe.GetCurrentHP() / std::max(foe.GetMaxHP(), 1.f);
  return weak * (health - 1) - (target.object == foe.object() ? oldFoe : 0);
}

bool BotBrainComponent::IsWorthFighting(const Target& one) const {
  if (!one.object || !one.object->IsActive()) return false;
  const Ref<HitTarget> target = one.object->Find<HitTarget>();
  return target && target->CanBeHit() && target->IsFoeOf(owner->TeamId()) &&
         FlatDistance(one.object->Position(), Place()) < leashDistance;
}

void BotBrainComponent::WatchTarget() {
  if (!target.object) return;
  const Vector3 now = Flat(target.object->Position());
  const float seconds = float(match().now - targetSeen);
  if (targetSeen > 0 && seconds > 0) targetVelocity = targetVelocity * .5f + (now - targetPlace) * (.5f / seconds);
  targetPlace = now;
  targetSeen = match().now;
}

Vector3 BotBrainComponent::WayToTarget() const {
  const Vector3 way = targetPlace - Place();
  return way - FlatDirection(way) * std::min(target.radius, FlatLength(way) * .9f);
}

bool BotBrainComponent::HasClearShot(Vector3 at) const {
  const Vector3 from = Place() + Vector3{0, strikeHeight, 0}, way = Flat(at - from);
  const float length = FlatLength(way) - target.radius - .3f;
  return length <= 0 || !game().physics.Ray(from, Normalized(way), length, {.layers = cover});
}

// His hands

// Where the foe will be by then, more or less.
Vector3 BotBrainComponent::AimAt(const SkillData& skill) const {
  const float distance = FlatDistance(targetPlace, Place()), speed = skill.skillLevels.value(0).speed;
  const float onTheWay = skill.UsesAimedPoint() ? skill.targetFlightTime : speed > 1 ? distance / speed : .2f;
  const float most = (steadyHand + tremble * distance) * (skill.UsesAimedPoint() ? misjudged : 1) * grade.miss;
  const Vector3 error = game().random.InDisc() * most;
  return targetPlace + targetVelocity * (onTheWay * game().random.Range(.2f, 1.f)) + error;
}

void BotBrainComponent::TryAutoAttack() {
  const Asset<SkillData>& skill = owner->characterData->autoAttack;
  if (!skill || !target.object) return;
  const float distance = FlatLength(WayToTarget());
  if (distance > std::min(EstimateSkillRange(skill, preferredRange) + heroRadius, picture)) return;
  const Vector3 at = AimAt(*skill);
  if (!skill->IsTargetedLaunch() && !skill->isMelee && !HasClearShot(targetPlace)) return;
  const Vector3 aim = owner->WorldPointToAimInput(at, CharacterEntity::AutoAttackSkillIndex);
  if (attack->AttackByBot(aim))
    nextAttack =
        match().now + std::max(.08f, attack->GetBotAttackDelay()) * game().random.Range(1.f, 1.2f) * grade.pause;
}

void BotBrainComponent::TrySkill() {
  const auto pause = [&](float least, float most) {
    nextSkillDecision = match().now + game().random.Range(least, most);
  };
  pause(.25f, .45f);
  if (!target.object) return;
  const BotMoment moment{.archetype = archetype,
                         .profile = GetProfile(archetype),
                         .preferredRange = preferredRange,
                         .distance = FlatLength(WayToTarget()),
                         .healthShare = HealthShare(),
                         .energy = owner->GetCurrentMP(),
                         .maxEnergy = owner->GetMaxMP()};
  const auto& skills = owner->characterData->skills;
  std::vector<float> scores;
  float sum = 0;
  for (int i = 0; i < skills.size(); ++i) {
    const bool isReady = skills[i] && attack->CanCastSkill(i, true) && moment.energy >= skills[i]->manaCost;
    scores.push_back(isReady ? ScoreSkill(i, skills[i], moment) : 0);
    sum += scores.back();
  }
  const float readiness = .35f + .57f * moment.profile.SkillAggression + (moment.IsHurt() ? .08f : 0);
  if (sum <= 0 || !game().random.Chance(readiness)) return;
  float draw = game().random.Range(0.f, sum);
  int chosen = 0;
  while (chosen + 1 < skills.size() && draw >= scores[std::size_t(chosen)]) draw -= scores[std::size_t(chosen++)];
  if (scores[std::size_t(chosen)] > 0) Cast(chosen, skills[chosen], moment);
}

void BotBrainComponent::Cast(int index, const Asset<SkillData>& skill, const BotMoment& moment) {
  Vector3 at = AimAt(*skill);
  // What he gets away with leads away from the foe, or backwards from the aim.
  if (IsToFlee(*skill, moment) && !skill->isReverseDash) at = Place() * 2 - at;
  if (!owner->ConsumeMP(skill->manaCost)) return;
  if (!attack->UseSkillByBot(index, skill, owner->WorldPointToAimInput(at, index))) return;
  const double now = match().now;
  const float rest = game().random.Range(leastGlobalPause, mostGlobalPause);
  nextAttack = std::max(nextAttack, now + std::max(.1f, skill->autoAttackDelay));
  nextSkillDecision = now + EstimateCastWindow(*skill) +
                      std::max(rest, game().random.Range(minSkillInterval, maxSkillInterval)) * grade.rest;
}

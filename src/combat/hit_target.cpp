#include "hit_target.h"

#include "character_entity.h"
#include "run_kind.h"
#include "summon_target.h"

GameObject& HitTarget::TargetObject() const { return dynamic_cast<const Component&>(*this).object(); }

bool ISummonTarget::IsEnemyOfTeam(std::optional<int> team) const { return runKind->AreEnemies(team, TeamId()); }

std::optional<int> TeamOf(const Ref<GameObject>& attacker) {
  if (!attacker) return {};
  if (const auto hero = attacker->Find<CharacterEntity>()) return hero->TeamId();
  const auto ally = attacker->Find<ISummonTarget>();
  return ally ? ally->TeamId() : std::optional<int>();
}

std::uint64_t NextHitId() {
  static const PerGame<std::uint64_t> hits;
  return std::uint64_t(networkSession->self.number) << 48 | ++*hits;
}

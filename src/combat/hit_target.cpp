#include "hit_target.h"

#include "gameplay_manager.h"
#include "summon_target.h"

GameObject& HitTarget::TargetObject() const { return dynamic_cast<const Component&>(*this).object(); }

bool ISummonTarget::IsFoeOf(std::optional<int> team) const {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  return run && run->isPvp && team != TeamId();
}

std::optional<int> TeamOf(const Ref<GameObject>& attacker) {
  if (!attacker) return {};
  if (const auto hero = attacker->Find<CharacterEntity>()) return hero->TeamId();
  const auto ally = attacker->Find<ISummonTarget>();
  return ally ? ally->TeamId() : std::optional<int>();
}

std::uint64_t NextHitId() {
  static const PerGame<std::uint64_t> hits;
  return std::uint64_t(runner->self.number) << 48 | ++*hits;
}

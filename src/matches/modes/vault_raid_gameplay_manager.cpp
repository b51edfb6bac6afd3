#include "vault_raid_gameplay_manager.h"

#include "numbers.h"

Ref<MatchHealth> VaultRaidGameplayManager::VaultOf(int team) {
  for (const Ref<MatchHealth>& vault : FindAll<MatchHealth>())
    if (vault->Team() == team) return vault;
  return {};
}

float VaultRaidGameplayManager::GetVaultHP(int team) const {
  const Ref<MatchHealth> vault = VaultOf(team);
  return vault ? vault->Share() : 0;
}

std::array<int, 2> VaultRaidGameplayManager::VaultScores() const {
  return {Rounded(GetVaultHP(0) * 100), Rounded(GetVaultHP(1) * 100)};
}

std::optional<int> VaultRaidGameplayManager::WonBy() const {
  for (const int team : {0, 1})
    if (const Ref<MatchHealth> vault = VaultOf(team); vault && vault->IsBroken()) return 1 - team;
  return {};
}

int VaultRaidGameplayManager::Winner() const {
  constexpr float alike = .001f;
  const float lead = GetVaultHP(0) - GetVaultHP(1);
  return lead > alike ? 0 : lead < -alike ? 1 : -1;
}

std::vector<Ref<GameObject>> VaultRaidGameplayManager::Towers() const {
  std::vector<Ref<GameObject>> vaults;
  for (const Ref<MatchHealth>& vault : FindAll<MatchHealth>()) vaults.push_back(vault->object());
  return vaults;
}

std::optional<Vector3> VaultRaidGameplayManager::WayOf(const CharacterEntity& bot) const {
  const Ref<MatchHealth> vault = VaultOf(1 - bot.TeamId());
  return vault ? std::optional(vault->object().Position()) : std::nullopt;
}

// How much is left of what two teams fight over besides their heroes: vaults, towers, minions. The master decides;
// whoever hits it on another peer asks him. What stands and can be hit has it from its template on.
#pragma once
#include "events.h"
#include "foes_word.h"
#include "hit_target.h"
#include "network.h"
#include "seen_hits.h"

class MatchHealth : public NetworkComponent, public HitTarget {
  using Object = Ref<GameObject>;
  void OnChanged() { Show(); }
  void OnHp(int before);
  void OnRequestDamage(Sender sender, int points, Object attacker, std::uint64_t hitId);

 public:
  Property<int, &MatchHealth::OnHp> NetHp{this};
  Property<int, &MatchHealth::OnChanged> NetMaxHp{this};  // 0: nobody has said yet what it is
  Property<int, &MatchHealth::OnChanged> NetTeam{this};
  RemoteCall<&MatchHealth::OnRequestDamage> RPC_RequestDamage{this, From::Anyone, To::Authority};

  Event<> OnHurt, OnBroken;  // on every peer

  void Setup(int team, int maxHp);  // by the authority
  void Plan(int team, int maxHp);   // on every peer that builds the arena: whoever leads sets it up
  int Team() const { return NetTeam; }
  bool IsBroken() const { return NetMaxHp > 0 && NetHp < 1; }
  float Share() const { return NetMaxHp > 0 ? float(NetHp) / float(NetMaxHp) : 1; }

  bool CanBeHit() const override { return NetHp > 0; }
  bool IsFoeOf(std::optional<int> team) const override { return team && *team != NetTeam; }
  float CurrentHealth() const override { return float(NetHp); }
  float MaxHealth() const override { return float(NetMaxHp); }
  float ApplyDamageFromHit(const Object& attacker, std::uint64_t hitId, float amount, bool critical) override;

  void OnSpawned() override { Show(); }
  void OnAuthorityChanged() override { SetUpAsPlanned(); }
  void OnDisable() override { seenHits.Clear(), foesWord.Clear(); }

 private:
  void Take(int points);
  int Believable(Player by, int points, const Object& attacker);  // so much of it counts
  void Show() const;
  void SetUpAsPlanned();

  SeenHits seenHits;
  FoesWord foesWord;
  int plannedTeam = 0, plannedHp = 0;  // 0: nothing is planned
};

// The team of a hero, an ally, or of what a team owns.
std::optional<int> SideOf(const Ref<GameObject>& object);

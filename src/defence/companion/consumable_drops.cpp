#include "consumable_drops.h"

#include "consumable_stock.h"
#include "floating_text.h"
#include "monster_entity.h"

namespace {

constexpr std::array inLog{"Poción", "Granada de yema", "Escudo"};

}  // namespace

void ConsumableDrops::Awake() { MonsterEntity::KorvathDied->Add<&ConsumableDrops::OnMonsterDied>(*this); }

bool ConsumableDrops::IsEliteOrBoss(const MonsterEntity& monster) {
  const std::string& name = monster.object().name;
  return monster.IsBoss() || monster.IsFinalBoss() || name.find("Mini") != std::string::npos ||
         name.find("Elite") != std::string::npos;
}

void ConsumableDrops::OnMonsterDied(const Ref<MonsterEntity>& monster) {
  if (!monster || !IsEliteOrBoss(*monster) || game().random.Range(0.f, 1.f) >= Chance) return;
  const ConsumableKind kind =
      ConsumableStock::All[std::size_t(game().random.Range(0, int(ConsumableStock::All.size()) - 1))];
  if (ConsumableStock::Count(kind) >= ConsumableStock::SlotStack) return;
  ConsumableStock::Add(kind, 1);
  FloatingText::Show("+1 " + ConsumableStock::NameOf(kind), monster->object().Position() + Vector3{0, 1.5f, 0},
                     0xFFF1D6);
  WriteLog(Log::Level::Info, LogName(),
           "[Consumibles] " + monster->object().name + " soltó una " + inLog[std::size_t(kind)] + ".");
}

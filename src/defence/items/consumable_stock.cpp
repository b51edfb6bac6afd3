#include "consumable_stock.h"

#include <algorithm>
#include <limits>

#include "language_manager.h"
#include "preferences.h"

namespace {

constexpr const char* starterKey = "KX_consumibles_inicio";

QString StoredAs(ConsumableKind kind) { return "KX_consumible_" + ConsumableStock::KeyOf(kind); }

}  // namespace

QString ConsumableStock::KeyOf(ConsumableKind kind) {
  constexpr std::array keys{"Pocion", "Granada", "Escudo"};
  return keys[std::size_t(kind)];
}

QString ConsumableStock::NameOf(ConsumableKind kind) {
  switch (kind) {
    case ConsumableKind::Pocion:
      return Tr("Potion");
    case ConsumableKind::Granada:
      return Tr("Yolk grenade");
    case ConsumableKind::Escudo:
      return Tr("Shield");
  }
  return {};
}

int ConsumableStock::Count(ConsumableKind kind) { return preferences->Int(StoredAs(kind)); }
int ConsumableStock::InSlot(ConsumableKind kind) { return std::clamp(Count(kind), 0, SlotStack); }

void ConsumableStock::Add(ConsumableKind kind, int amount) {
  if (amount == 0) return;
  const long sum = long(Count(kind)) + amount;
  preferences->SetInt(StoredAs(kind), int(std::clamp(sum, 0L, long(std::numeric_limits<int>::max()))));
  preferences->Save();
}

bool ConsumableStock::TryTake(ConsumableKind kind) {
  if (Count(kind) < 1) return false;
  Add(kind, -1);
  return true;
}

void ConsumableStock::EnsureStarter() {
  if (preferences->Int(starterKey) == 1) return;
  preferences->SetInt(starterKey, 1);
  Add(ConsumableKind::Pocion, 3);
  Add(ConsumableKind::Granada, 2);
  Add(ConsumableKind::Escudo, 2);
}

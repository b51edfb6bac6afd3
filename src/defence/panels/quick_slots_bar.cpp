#include "quick_slots_bar.h"

#include "avatar_respawn.h"
#include "build_controller.h"
#include "consumable_effects.h"
#include "day_night_cycle.h"
#include "input.h"
#include "language_manager.h"
#include "overlay_keys.h"
#include "pet_appearance.h"
#include "pet_spawner.h"
#include "structure_selection.h"

namespace {

using Slot = HeroLevels::QuickSlot;

constexpr std::array slotOrder{Slot::Consumible1, Slot::Consumible2, Slot::Consumible3, Slot::Mascota};
constexpr std::array icons{"potion", "grenade", "shield"};

bool IsPet(int index) { return slotOrder[std::size_t(index)] == Slot::Mascota; }
ConsumableKind ConsumableFor(int index) { return ConsumableStock::All[std::size_t(index)]; }
Ref<CharacterEntity> Avatar() { return (*AvatarRespawn::Active)->Avatar(); }

}  // namespace

void QuickSlotsBar::Awake() { ConsumableStock::EnsureStarter(); }

void QuickSlotsBar::Update() {
  constexpr double levelCheckInterval = .5;  // s
  constexpr double approachTime = 3;         // s after nightfall that don't count as a fight yet
  if (real().now >= nextLevelCheck) {
    nextLevelCheck = real().now + levelCheckInterval;
    heroLevel = PetSpawner::PermanentHeroLevel();
  }
  const bool isBuilding = Building().IsBusy();
  usesKeys = input->PlayerUsesKeyboard();
  if (Cycle().Phase() != CyclePhase::Night) enemiesArriveAt = gameplay().now + approachTime;
  isFighting = gameplay().now >= enemiesArriveAt;
  isShown = !isBuilding && !(*StructureSelection::Active)->Selected();
  const bool acceptsKeys = guard.UpdateAndCheckIfOver(real().now, CardOfPressedKey().has_value()) && !isBuilding;
  for (int index = 0; index < int(slotOrder.size()); ++index)
    if (acceptsKeys && input->keys.JustPressed(Qt::Key(Qt::Key_1 + index))) UseSlot(index);
  QList<QuickSlot> all;
  for (int index = 0; index < int(slotOrder.size()); ++index) all << SlotAt(index);
  quickSlots = all;
}

float QuickSlotsBar::CooldownOf(int index) const {
  if (IsPet(index)) return (*PetSpawner::Active)->ReviveLeft();
  return std::max(0.f, float(readyAt[std::size_t(index)] - gameplay().now) / cooldownSeconds);
}

QuickSlot QuickSlotsBar::SlotAt(int index) const {
  const Slot slot = slotOrder[std::size_t(index)];
  const bool isOpen = HeroLevels::IsOpen(slot, heroLevel);
  QuickSlot shown{.slot = "slot" + QString::number(index + 1),
                  .key = QString::number(index + 1),
                  .cooldown = CooldownOf(index),
                  .lock = isOpen ? QString() : Tr("Lv {0}", {HeroLevels::QuickSlotLevel(slot)})};
  if (IsPet(index)) {
    const Ref<PetCompanion>& pet = (*PetSpawner::Active)->Current;
    shown.icon = "paw";
    if (pet) shown.figure = AppearanceOf(pet->Definition()).figure;
    shown.isReady = isOpen && pet;
  } else {
    shown.icon = icons[std::size_t(index)];
    shown.count = ConsumableStock::InSlot(ConsumableFor(index));
    shown.isReady = isOpen && shown.count > 0 && shown.cooldown <= 0 && Avatar() && !Avatar()->IsDead();
  }
  return shown;
}

bool QuickSlotsBar::UseSlot(int index) {
  if (!HeroLevels::IsOpen(slotOrder[std::size_t(index)], heroLevel) || game().IsPaused()) return false;
  if (IsPet(index)) return (*PetSpawner::Active)->Switch();
  const ConsumableKind kind = ConsumableFor(index);
  if (CooldownOf(index) > 0 || ConsumableStock::InSlot(kind) < 1) return false;
  if (!ConsumableEffects::Use(kind, Avatar())) return false;
  ConsumableStock::TryTake(kind);
  readyAt[std::size_t(index)] = gameplay().now + cooldownSeconds;
  return true;
}

void QuickSlotsBar::Use(int index) {
  RunSafely([&] { UseSlot(index); });
}

#include "perk_slots.h"

#include "dialogue_manager.h"
#include "gameplay_manager.h"
#include "input.h"
#include "perk_manager.h"
#include "portraits.h"

namespace {

QList<PerkSlotInfo> InSlots(QList<PerkSlotInfo> learned, int allowed) {
  for (int slot = int(learned.size()); slot < PerkSlots::slotCount; ++slot)
    learned.push_back({.isLocked = slot >= allowed});
  return learned.first(PerkSlots::slotCount);
}

}  // namespace

void PerkSlots::Update() {
  isHidden = isCovered || DialogueManager::IsAnyOpen() || !HasLevels();
  usesKeys = input->PlayerUsesKeyboard();
}

void PerkSlots::OnStatPerk(const StatPerkUpdatedEvent& event) {
  if (!IsShownHero(event.Target)) return;
  UpdateStatPerkUI();
  UpdateSkillPerkUI();
}

void PerkSlots::UpdateStatPerkUI() {
  if (!Hero() || !Run()) return;
  QList<PerkSlotInfo> learned;
  for (const Asset<StatPerkData>& perk : Hero()->GetStatsPerkData()) {
    if (!perk || GameplayManager::IsBook(perk)) continue;
    const int level = Run()->GetPerkLevel(perk);
    learned.push_back({IconOf(perk->icon), level, level >= Run()->GetStatPerkMaxLevel(perk)});
  }
  statPerkImages = InSlots(learned, Run()->MaxStatSlots());
}

void PerkSlots::UpdateSkillPerkUI() {
  if (!Hero() || !Run()) return;
  QList<PerkSlotInfo> learned;
  for (const Asset<StatPerkData>& book : Hero()->GetStatsPerkData()) {
    if (!GameplayManager::IsBook(book)) continue;
    const int level = Run()->GetPerkLevel(book);
    learned.push_back({IconOf(book->icon), level, level >= Run()->maxLevelStatPerks});
  }
  for (const Asset<SkillPerkData>& perk : Hero()->GetSkillsPerkData()) {
    const int level = Run()->GetSkillLevel(perk);
    learned.push_back({IconOf(perk->icon), level, level >= perk->maxLevel && CanEvolve(*perk, Hero())});
  }
  skillPerkImages = InSlots(learned, Run()->MaxSkillSlots());
}

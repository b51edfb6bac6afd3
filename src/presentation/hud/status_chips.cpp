#include "status_chips.h"

#include "character_entity.h"
#include "stat_icons.h"
#include "text_pattern.h"

namespace {

constexpr float shortest = .01f;    // s
constexpr double redrawPause = .1;  // s

}  // namespace

void StatusChips::Listen(bool on) {
  Hear<&StatusChips::OnBuff, &StatusChips::OnBuffRemoved, &StatusChips::OnDebuff, &StatusChips::OnDebuffRemoved>(
      *this, on);
}

void StatusChips::OnBuff(const BuffReceivedEvent& event) {
  if (IsShown(event.character)) AddBuff(event.statType, false, event.duration);
}
void StatusChips::OnBuffRemoved(const BuffRemovedEvent& event) {
  if (IsShown(event.Target)) RemoveBuff(event.statType, false);
}
void StatusChips::OnDebuff(const DebuffReceivedEvent& event) {
  if (IsShown(event.character)) AddBuff(event.statType, true, event.duration);
}
void StatusChips::OnDebuffRemoved(const DebuffRemovedEvent& event) {
  if (IsShown(event.Target)) RemoveBuff(event.statType, true);
}

StatusChips::Chip* StatusChips::Find(StatType stat, bool debuff) {
  for (Chip& chip : chips)
    if (chip.stacks > 0 && chip.stat == stat && chip.debuff == debuff) return &chip;
  return nullptr;
}

void StatusChips::AddBuff(StatType stat, bool debuff, float duration) {
  Chip* chip = Find(stat, debuff);
  if (!chip) {
    const auto free = std::ranges::find(chips, 0, &Chip::stacks);
    if (free == chips.end()) return;
    chip = &*free;
    *chip = {.stat = stat, .debuff = debuff, .arrivals = chip->arrivals, .duration = shortest};
  }
  ++chip->stacks;
  ++chip->arrivals;
  chip->remaining = std::max(chip->remaining, duration);
  chip->duration = std::max(chip->duration, duration);
  Show();
}

void StatusChips::RemoveBuff(StatType stat, bool debuff) {
  Chip* const chip = Find(stat, debuff);
  if (!chip) return;
  --chip->stacks;
  Show();
}

void StatusChips::Update() {
  if (std::ranges::count(chips, 0, &Chip::stacks) == chipCount) return;
  for (Chip& chip : chips) chip.remaining = std::max(0.f, chip.remaining - match().delta);
  if (lastShown.Age() >= redrawPause) Show();
}

void StatusChips::Show() {
  lastShown.Mark();
  QList<BuffChip> shown;
  for (const Chip& chip : chips) {
    shown.push_back({chip.stacks > 0, chip.debuff, IconFor(chip.stat),
                     chip.stacks > 1 ? Fill("x{0}", {chip.stacks}) : "", chip.remaining / chip.duration,
                     chip.arrivals});
  }
  buffChips = shown;
}

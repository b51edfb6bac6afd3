// The buffs and debuffs of the own hero: a chip for each stat that is raised, and one for each that is lowered.
#pragma once
#include <array>

#include "hud_screen.h"
#include "record.h"

struct BuffChip {
  Q_GADGET
  FIELD(bool, used)
  FIELD(bool, debuff)
  FIELD(QString, icon)
  FIELD(QString, count)  // empty for a single one
  FIELD(float, timer)    // 0 … 1 that is left
  FIELD(int, arrivals)   // each punches it
  bool operator==(const BuffChip&) const = default;
};

class StatusChips : public HudScreen {
  Q_OBJECT
  ROWS(BuffChip, buffChips)  // always `chipCount`: a chip keeps its place

 public:
  static constexpr int chipCount = 6;  // what comes while all are used isn't shown

  void AddBuff(StatType stat, bool debuff, float duration);
  void RemoveBuff(StatType stat, bool debuff);

  void Awake() override { Show(); }
  void Update() override;

 private:
  struct Chip {
    StatType stat = {};
    bool debuff = false;
    int stacks = 0, arrivals = 0;
    float remaining = 0, duration = 1;  // s
  };

  void Listen(bool on) override;
  void OnBuff(const BuffReceivedEvent& event);
  void OnBuffRemoved(const BuffRemovedEvent& event);
  void OnDebuff(const DebuffReceivedEvent& event);
  void OnDebuffRemoved(const DebuffRemovedEvent& event);
  Chip* Find(StatType stat, bool debuff);
  void Show();

  std::array<Chip, chipCount> chips;
  Moment lastShown;
};

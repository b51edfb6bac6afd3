// The buttons under the right thumb, or their keys: the own hero's skills with cooldown and cost, and his attack
// if he fires by hand.
#pragma once
#include "attack_ammo_widget.h"
#include "hud_screen.h"

struct SkillSlot {
  Q_GADGET
  FIELD(int, skillIndex)
  FIELD(QString, stick)  // that aims it
  FIELD(QString, icon)
  FIELD(bool, isEvolved)
  FIELD(QString, keyHint)
  FIELD(int, manaCost)
  FIELD(bool, manaMissing)
  FIELD(float, cooldownFill)   // 0 … 1 that is left
  FIELD(int, cooldownSeconds)  // 0: it is ready
  FIELD(int, timesReady)       // again, after a cooldown: each makes it glow
  FIELD(bool, isAimed)
  bool operator==(const SkillSlot&) const = default;
};

class SkillRow : public HudScreen {
  Q_OBJECT
  SHOWN(bool, usesKeys)
  SHOWN(bool, isDown)  // the hero: nothing answers
  ROWS(SkillSlot, skillSlots)

  SHOWN(bool, hasAttack)
  SHOWN(QString, attackStick)
  SHOWN(QString, attackIcon)
  SHOWN(QString, inputLabel)
  SHOWN(int, shots)
  SHOWN(bool, isEmpty)
  SHOWN(float, shake)
  ROWS(AmmoSegment, ammo)
  SHOWN(bool, ammoInRow)  // below the button instead of round it

 public:
  void Bind();              // to the hero of the screen
  void UpdateSkillIcons();  // and what else a level-up can change

  // s; without its full length, that is what it was when it last jumped up.
  void SetCooldownVisual(int slot, float cooldown, float maxCooldown = 0);

  void LateUpdate() override;

 private:
  struct Slot {
    SkillSlot shown;
    float cost = 0;
    float cooldownLength = 0, lastCooldown = 0;  // s
  };

  void ShowAttack();

  std::vector<Slot> row;
};

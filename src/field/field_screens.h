// What interrupts a run in the first field, and what ends it.
#pragma once
#include "field_plan.h"
#include "screen.h"

struct GiftOffer {
  Q_GADGET
  FIELD(QString, name)
  FIELD(QString, text)
  FIELD(QString, icon)
  FIELD(int, rarity)
  FIELD(int, level)  // after it is taken
  FIELD(int, most)
  FIELD(bool, isMeal)  // heals, and that is all
  bool operator==(const GiftOffer&) const = default;
};

class GiftChoice : public Screen {
  Q_OBJECT
  SHOWN(int, level)
  ROWS(GiftOffer, offers, name)

 public:
  void Start() override;
  void Update() override;
  Q_INVOKABLE void Choose(int offer);
};

class FieldPause : public Screen {
  Q_OBJECT
  SHOWN(bool, together)  // with other players, who don't wait

 public:
  void OnEnable() override;
  void OnDestroy() override;
  void Update() override;  // the key that paused it goes on
  Q_INVOKABLE void Again();
  Q_INVOKABLE void Together();
};

class FieldResult : public Screen {
  Q_OBJECT
  SHOWN(bool, won)
  SHOWN(int, seconds)
  SHOWN(int, kills)
  SHOWN(int, coins)
  SHOWN(int, level)
  SHOWN(int, bestCombo)

 public:
  void Start() override;
  Q_INVOKABLE void Again();
};

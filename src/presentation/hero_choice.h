// Before a run: who plays it, and where.
#pragma once
#include "record.h"
#include "screen.h"

struct HeroCard {
  Q_GADGET
  FIELD(int, id)
  FIELD(QString, name)
  FIELD(QString, kind)
  FIELD(QString, portrait)  // a figure
  FIELD(int, rarity)
  FIELD(int, level)
  FIELD(bool, isOwned)
  FIELD(bool, isChosen)
  bool operator==(const HeroCard&) const = default;
};

struct MapCard {
  Q_GADGET
  FIELD(int, id)
  FIELD(QString, name)
  FIELD(int, difficulty)  // 1 … 5
  FIELD(bool, isUnlocked)
  FIELD(bool, isChosen)
  bool operator==(const MapCard&) const = default;
};

class HeroChoice : public Screen {
  Q_OBJECT
  SHOWN(int, gold)
  SHOWN(int, kills)        // of all runs
  SHOWN(bool, isCalling)   // the others
  SHOWN(QString, refusal)  // why one can't play with them
  ROWS(HeroCard, heroes, id)
  ROWS(MapCard, maps, id)

 public:
  void Awake() override;
  Q_INVOKABLE void ChooseHero(int id);
  Q_INVOKABLE void ChooseMap(int id);
  Q_INVOKABLE void Play();
  Q_INVOKABLE void PlayTogether();

 private:
  void Show();
  Task<> CallOthers();

  int chosenMap = 0;
};

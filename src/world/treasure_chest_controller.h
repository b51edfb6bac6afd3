// A chest that falls from the sky. A hero who stays beside it pays its price and gets a choice of perks; each one
// opened makes all others dearer. Every player has chests of his own.
#pragma once
#include "model.h"
#include "per_game.h"
#include "price_panel.h"
#include "world_data.h"

class TreasureChestController : public Component, public ChestData {
 public:
  static inline const PerGame<int> GlobalChestsOpened;  // in this run
  static void ResetChestCounter() { *GlobalChestsOpened = 0; }

  Ref<PricePanel> panel;
  Ref<Model> model;

  int GetCurrentDynamicCost() const;

  void Start() override;
  void Update() override;

 private:
  Task<> Fall();
  void Interact();
  Task<> Buy(int price);
  void Open();

  float currentTimer = 0;  // s
  bool isPaying = false;   // the leader's answer is on its way
};

// A press or a mill: it fills its own stock, one drip after another, until the hero empties it or a storehouse
// takes from it.
#pragma once
#include "events.h"
#include "placed_structure.h"
#include "producer_stock.h"

class StockFill;

class Producer : public Component {
 public:
  ProducerStock Stock{1};
  int LostOnDestroyed = 0;
  Event<Ref<Producer>, BuildCost> Collected;

  const Ref<PlacedStructure>& Structure() const { return structure; }
  RunResource Resource() const { return structure->Definition().produces; }
  float PerDrip() const;  // with all that raises it now

  BuildCost Collect();  // into the purse; returns how much

  void Awake() override;
  void Update() override;

 private:
  void OnRuined(const Ref<PlacedStructure>&);

  Ref<PlacedStructure> structure;
  Ref<StockFill> fill;
};

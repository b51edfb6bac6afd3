// It takes from every press and mill, however far they stand, and keeps it all in one place for the hero.
#pragma once
#include "events.h"
#include "placed_structure.h"
#include "producer_stock.h"

class StockFill;

class Storehouse : public Component {
 public:
  ProducerStock Yema{1}, Chatarra{1};
  int Transferred = 0, LostOnDestroyed = 0;
  Event<Ref<Storehouse>, BuildCost> Collected;

  const Ref<PlacedStructure>& Structure() const { return structure; }
  ProducerStock& StockFor(RunResource resource) { return resource == RunResource::Chatarra ? Chatarra : Yema; }
  bool HasSomething() const { return Yema.Stored() + Chatarra.Stored() > 0; }

  BuildCost Collect();  // into the purse; returns how much

  void Awake() override;
  void Update() override;

 private:
  void TakeFromProducers();
  void OnRuined(const Ref<PlacedStructure>&);

  Ref<PlacedStructure> structure;
  Ref<StockFill> fill;
  double nextTransfer = 0;  // s of the match
};

// What a run leaves behind when it ends: a victory goes to the player's account, and the end is shown.
#pragma once
#include "component.h"
#include "map_data.h"
#include "run_owner.h"

class RunReport : public Component, public RunOwner {
 public:
  Asset<MapInfoData> map;

  void Awake() override { *runOwner = *this; }
  int CurrentMapId() const override { return map->mapId; }
  Task<> EndGameAsync(bool won) override;
  void ReturnToMainMenu() override;

 private:
  void BookVictory() const;

  bool isReported = false;
};

// What a run leaves behind when it ends: the player's account gets it with the last blow, and then the end is
// shown.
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
  bool IsFirstClear() const override { return isFirstClear; }
  int BookTime(int seconds) override;
  void ReturnToMainMenu() override;

 private:
  void Book(bool won);
  void Show(bool won) const;

  bool isReported = false, isFirstClear = false;
};

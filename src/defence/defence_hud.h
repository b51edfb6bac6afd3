// The HUD of base defense. It opens the screens, feeds `DefenceStatusHud` with phase, night, core health,
// resources and hearts, and handles Escape.
#pragma once
#include "build_bar.h"
#include "day_night_state.h"
#include "defence_status_hud.h"
#include "drop_roller.h"
#include "quick_slots_bar.h"

class DefenceHud : public Component {
 public:
  Ref<DefenceStatusHud> screen;
  Ref<BuildBar> buildBar;
  Ref<QuickSlotsBar> quickSlots;

  bool IsShowingDawnBanner() const;  // the dawn banner is on screen, below the bars at the top

  void Awake() override;
  void Update() override;

 private:
  void HideSurvivalHud();
  void SetHeroControlsHidden(bool isHidden);
  void HandleEscape();
  void ShowDawnBanner();
  void OnCallNightPressed();
  void ShowCoreHealth();
  void OnCollected(const DropKind& kind, const int& amount, const Vector3& from);
  void ShowWallet();

  CyclePhase lastPhase = CyclePhase::NotStarted;
  double bannerShownAt = -1e9;               // s of real time
  double confirmNightUntil = 0;              // s of real time; a second press before then calls the night
  std::vector<Ref<Component>> heroControls;  // the hero's controls, hidden while the player builds
};

// Teaches the first defence while it is played: it looks what the player has done, says the next thing, and shows
// where. It never takes anything out of his hands. If nothing breaks in the first night, it comes back once when
// there is something to repair.
#pragma once
#include <optional>

#include "drop_roller.h"
#include "night_one_tutorial.h"
#include "placed_structure.h"

class TutorialPanel;

class FarmTutorial : public Component {
 public:
  int campaignIndex = 0;     // of the map that it belongs to
  float moveDistance = 1.5;  // m

  bool IsRunning() const { return tutorial && !tutorial->Finished(); }
  TutorialStep Step() const;

  void Begin();  // on the first day of that map, else it does nothing
  void Skip() { SetEnabled(false); }
  void Acknowledge();

  void Update() override;
  void OnDisable() override;

 private:
  void OnBuilt(const Ref<PlacedStructure>&) { built = true; }
  void OnRepaired() { repaired = true; }
  void OnCollected(const DropKind&, const int&, const Vector3&) { collected |= Step() > TutorialStep::Dawn; }

  TutorialSnapshot Look() const;
  bool NeedsRepair() const;
  bool IsOver() const;
  bool IsInterrupted() const;
  bool IsPraising() const;
  void Show();
  void PointAt(TutorialTarget target);
  void SpareHero(bool on);
  std::optional<Vector3> PlaceOf(TutorialTarget target) const;

  std::optional<NightOneTutorial> tutorial;
  std::optional<float> usualDamage;  // while it is less
  Ref<TutorialPanel> panel;
  Vector3 heroStart;
  int killsAtStart = 0;
  bool built = false, collected = false, repaired = false;
  TutorialStep shown = TutorialStep::Done;
  double shownAt = 0, doneAt = 0;  // s of real time
};

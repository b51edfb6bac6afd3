// The course of a defence: one builds by day, fights by night and chooses a card at dawn, until the last night is
// won or the core falls.
#pragma once
#include <functional>

enum class CyclePhase { NotStarted, Day, Night, Dawn, Victory, Defeat };

class DayNightState {
 public:
  DayNightState(int totalNights, float dayDuration, float dawnDuration);  // durations: s

  // While held, a phase lasts. It stays held until whoever asked for it lets go, whatever happens meanwhile.
  bool HoldDay = false, HoldDawn = false;
  std::function<void(CyclePhase from, CyclePhase to)> PhaseChanged;  // all else has its new values by then

  int TotalNights() const { return totalNights; }
  CyclePhase Phase() const { return phase; }
  int Night() const { return night; }  // the present or next one, from 1
  int NightsSurvived() const { return nightsSurvived; }
  float PhaseTimeRemaining() const { return remaining; }  // s, of days and dawns
  bool IsOver() const { return phase == CyclePhase::Victory || phase == CyclePhase::Defeat; }
  bool CanBuild() const { return phase == CyclePhase::Day; }
  bool CanReinforce() const { return phase == CyclePhase::Day || phase == CyclePhase::Night; }

  // What comes at the wrong time changes nothing.
  void Begin();
  void Tick(float deltaTime);
  bool ExtendDay(float seconds);
  bool CallNight();  // also while the day is held
  bool NightCleared();
  void CoreDestroyed();

 private:
  void Enter(CyclePhase next, float duration = 0);

  int totalNights, night = 0, nightsSurvived = 0;
  float dayDuration, dawnDuration, remaining = 0;
  CyclePhase phase = CyclePhase::NotStarted;
};

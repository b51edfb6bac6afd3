#include "day_night_state.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

DayNightState::DayNightState(int totalNights, float dayDuration, float dawnDuration)
    : totalNights(totalNights), dayDuration(dayDuration), dawnDuration(dawnDuration) {
  if (totalNights < 1) throw std::invalid_argument("Debe haber al menos una noche.");
  if (!(dayDuration >= 0 && dawnDuration >= 0))
    throw std::invalid_argument("Las duraciones no pueden ser negativas.");
}

void DayNightState::EnterPhase(CyclePhase newPhase, float duration) {
  remaining = duration;
  const CyclePhase previous = std::exchange(phase, newPhase);
  if (PhaseChanged) PhaseChanged(previous, newPhase);
}

void DayNightState::Begin() {
  if (phase != CyclePhase::NotStarted) return;
  night = 1;
  EnterPhase(CyclePhase::Day, dayDuration);
}

void DayNightState::Tick(float deltaTime) {
  const bool isDay = phase == CyclePhase::Day;
  if (isDay ? HoldDay : phase != CyclePhase::Dawn || HoldDawn) return;
  remaining = std::max(0.f, remaining - std::max(0.f, deltaTime));
  if (remaining > 0) return;
  if (isDay) return EnterPhase(CyclePhase::Night);
  ++night;
  EnterPhase(CyclePhase::Day, dayDuration);
}

bool DayNightState::ExtendDay(float seconds) {
  if (phase != CyclePhase::Day || !(seconds > 0)) return false;
  remaining += seconds;
  return true;
}

bool DayNightState::CallNight() {
  if (phase != CyclePhase::Day) return false;
  EnterPhase(CyclePhase::Night);
  return true;
}

bool DayNightState::NightCleared() {
  if (phase != CyclePhase::Night) return false;
  if (++nightsSurvived < totalNights)
    EnterPhase(CyclePhase::Dawn, dawnDuration);
  else
    EnterPhase(CyclePhase::Victory);
  return true;
}

void DayNightState::CoreDestroyed() {
  if (phase != CyclePhase::NotStarted && !IsOver()) EnterPhase(CyclePhase::Defeat);
}

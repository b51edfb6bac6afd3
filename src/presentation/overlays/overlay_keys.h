#pragma once
#include <algorithm>
#include <optional>

#include "dialogue_manager.h"
#include "input.h"
#include "leave_run_prompt.h"

inline bool WasEnterJustPressed() {
  return input->keys.JustPressed(Qt::Key_Return) || input->keys.JustPressed(Qt::Key_Enter);
}

// True while the `LeaveRunPrompt` or a dialogue that pauses the game is open. They lie in front of all overlays,
// so keys are meant for them.
inline bool MustOverlaysIgnoreKeys() { return DialogueManager::CapturesInput() || LeaveRunPrompt::IsOpen(); }

// Enter presses the one gold button of an overlay.
inline bool WasConfirmKeyJustPressed() { return WasEnterJustPressed() && !MustOverlaysIgnoreKeys(); }

// Index of the card whose key was pressed in this frame: 0 for key 1.
inline std::optional<int> CardOfPressedKey() {
  constexpr int cardsWithKeys = 3;
  for (int card = 0; card < cardsWithKeys; ++card)
    if (input->keys.JustPressed(Qt::Key(Qt::Key_1 + card))) return card;
  return {};
}

// s until Enter works on a result. It replaces other overlays, and the player may still be pressing Enter for
// them.
constexpr double resultKeyDelay = .9;

// True if a finger or the left mouse button was pressed in this frame, anywhere.
inline bool WasAnyPointerJustPressed() {
  return std::ranges::any_of(input->pointers, [](const auto& one) { return one.second.justPressed; });
}

// For popups that open by themselves in a menu: Escape dismisses them, but may have been meant for the menu.
inline bool WasPointerOrEscapeJustPressed() {
  return WasAnyPointerJustPressed() || input->keys.JustPressed(Qt::Key_Escape);
}

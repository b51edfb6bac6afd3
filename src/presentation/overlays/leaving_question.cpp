#include "leaving_question.h"

#include "gameplay_manager.h"
#include "language_manager.h"
#include "reward_lines.h"
#include "run_kind.h"
#include "run_owner.h"

namespace {

bool IsInRun() {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  return run && run->character && run->GameRunning() && !run->IsMatchFinished() && !runOwner->IsLoading();
}

}  // namespace

bool LeavingQuestion::MayClose() {
  if (!IsInRun()) return true;
  const auto open = FindAll<LeavingQuestion>();
  if (open.empty()) Open<LeavingQuestion>();
  return !open.empty() && open.front()->IsSeen();
}

// A double click would give the run up before he has read anything.
bool LeavingQuestion::IsSeen() const {
  constexpr double glance = .5;  // s
  return real().now >= openedAt + glance;
}

bool LeavingQuestion::CloseOpen() {
  const auto open = FindAll<LeavingQuestion>();
  for (const Ref<LeavingQuestion>& question : open) question->Close();
  return !open.empty();
}

void LeavingQuestion::OnEnable() {
  openedAt = real().now;
  isMatch = runKind->HasOwnEnd();
  keeps = isMatch ? Tr("Only those who stay can win it.") : WhatADefeatKeeps();
  if (!Run().IsRunnerActive()) pause = game().Hold();
}

void LeavingQuestion::Update() {
  if (!IsInRun()) Close();
}

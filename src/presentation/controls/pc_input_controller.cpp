#include "pc_input_controller.h"

#include "game_flow.h"
#include "gameplay_manager.h"
#include "input.h"
#include "run_screen.h"

namespace {

Ref<CharacterEntity> FindOwnHero() {
  const Ref<GameplayManager>& run = *GameplayManager::Singleton;
  if (run && run->character) return run->character;
  if (const Ref<CharacterEntity> shown = runScreen->GetCharacterEntity()) return shown;
  const auto heroes = FindAll<CharacterEntity>();
  for (const Ref<CharacterEntity>& hero : heroes)
    if (hero->IsShared() && hero->IsControlledLocally()) return hero;
  return heroes.empty() || (run && run->IsRunnerActive()) ? Ref<CharacterEntity>() : heroes.front();
}

float Push(const QList<Qt::Key>& keys) {
  return std::ranges::any_of(keys, [](Qt::Key key) { return input->keys.Held(key); }) ? 1 : 0;
}

}  // namespace

Vector3 PCInputController::Direction() const {
  return Normalized({Push(rightKeys) - Push(leftKeys), 0, Push(upKeys) - Push(downKeys)});
}

void PCInputController::Update() {
  if (!characterEntity) characterEntity = FindOwnHero();
  if (characterEntity && !input->sticks[walkStick].held)
    characterEntity->Move(gameFlow->IsLoading() ? Vector3() : Direction());
}

QString FirstKey(const QList<Qt::Key>& keys) {
  const auto first = std::ranges::find_if(keys, [](Qt::Key key) { return key != Qt::Key(0); });
  return first != keys.end() ? KeyName(*first) : QString();
}

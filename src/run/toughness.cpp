#include "toughness.h"

#include "design_data.h"
#include "game_instance.h"
#include "run_kind.h"

namespace {

const QList<Asset<Toughness>>& Toughnesses() {
  static const auto data = [] {
    auto made = std::make_unique<DesignData>(&GameInstance::Shipped());
    made->Add<Toughness>("toughness");
    made->Load();
    return made;
  }();
  static const QList<Asset<Toughness>> all = data->All<Toughness>();
  return all;
}

const ReadAtStart toughnessAtStart([] { Toughnesses(); });

}  // namespace

float Toughness::Of(const Asset<CharacterData>& hero) {
  for (const Asset<Toughness>& one : Toughnesses())
    if (hero && one->hero->characterId == hero->characterId)
      return runKind->HandlesAvatarDeath() ? one->inBase : one->factor;
  return 1;
}

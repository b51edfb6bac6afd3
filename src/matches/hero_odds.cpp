#include "hero_odds.h"

#include "design_data.h"
#include "game_instance.h"

namespace {

const QList<Asset<HeroOdds>>& All() {
  static const auto data = [] {
    auto made = std::make_unique<DesignData>(&GameInstance::Shipped());
    made->Add<HeroOdds>("hero_odds");
    made->Load();
    return made;
  }();
  static const QList<Asset<HeroOdds>> all = data->All<HeroOdds>();
  return all;
}

const ReadAtStart atStart([] { All(); });

}  // namespace

QString HeroOdds::Fault() const { return hero && strength > 0 ? "" : "it has no hero, or no strength"; }

float HeroOdds::StrengthOf(const CharacterEntity& hero) {
  for (const Asset<HeroOdds>& one : All())
    if (hero.characterData && one->hero->characterId == hero.characterData->characterId) return one->strength;
  return 1;
}

float HeroOdds::StrengthOf(const Ref<GameObject>& attacker) {
  const Ref<CharacterEntity> hero = attacker ? attacker->Find<CharacterEntity>() : Ref<CharacterEntity>();
  return hero ? StrengthOf(*hero) : 1;
}

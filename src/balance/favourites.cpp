#include "favourites.h"

#include "game_instance.h"
#include "random.h"

namespace {

template <class T> QStringList Pack(const QList<Asset<T>>& cards, QString T::*name) {
  QStringList pack;
  for (const Asset<T>& card : cards) pack.push_back((*card).*name);
  return pack;
}

// The pack's first card goes into the shuffle, so that no two packs keep step.
QStringList Draw(QStringList pack, int count, int hero, int turn) {
  const int size = int(pack.size());
  Random dice(std::uint32_t(qHashMulti(0, pack.value(0), hero, turn / std::max(size, 1))));
  for (int last = size - 1; last > 0; --last) pack.swapItemsAt(last, dice.Range(0, last));
  QStringList drawn;
  for (int i = 0; i < std::min(count, size); ++i) drawn.push_back(pack[(turn + i) % size]);
  return drawn;
}

}  // namespace

QStringList DealFavourites(const CharacterData& hero, int turn) {
  const GameInstance& data = *GameInstance::Singleton;
  return Draw(Pack(data.allSkillPerkData, &SkillPerkData::perkName), 1, hero.characterId, turn) +
         Draw(Pack(data.allStatPerkData, &StatPerkData::perkName), 1, hero.characterId, turn) +
         Draw(Pack(hero.skills + QList{hero.autoAttack}, &SkillData::skillName), 2, hero.characterId, turn);
}

QString DealOne(const QStringList& pack, const CharacterData& hero, int turn) {
  return Draw(pack, 1, hero.characterId, turn).value(0);
}

#include "gear_seen.h"

#include <algorithm>
#include <set>

#include "gear.h"
#include "hero_stats.h"
#include "rarity_ladder_data.h"

GearSeen GearSeen::Of(const QList<WornItem>& gear) {
  GearSeen seen;
  auto free = seen.things.begin();
  for (const WornItem& worn : gear) {
    const auto same = std::ranges::find(AllGear(), worn.item->itemIcon.name.section('/', 1), &Gear::name);
    if (free == seen.things.end() || same == AllGear().end()) continue;
    const auto tier = RarityLadderData::Singleton->ResolveTier(worn.rarityTierId, worn.item->rarity);
    *free++ = {std::uint8_t(same - AllGear().begin() + 1), std::uint8_t(tier ? tier->order : 0)};
  }
  return seen;
}

// Another player's game may tell anything: what there isn't, or two hats. A rank too high is the highest.
QString GearSeen::ForPortrait() const {
  QString words;
  std::set<Gear::Worn> covered;
  for (const auto& [number, rank] : things) {
    if (number == 0 || number > AllGear().size()) continue;
    const Gear& gear = AllGear()[std::size_t(number - 1)];
    if (covered.insert(gear.worn).second)
      words += '+' + gear.name + ':' + QString::number(std::min<int>(rank, ranks - 1));
  }
  return words;
}

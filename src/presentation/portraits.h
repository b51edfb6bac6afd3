// What screens show of heroes: `image://figures/…`.
#pragma once
#include "character_model.h"
#include "hero_stats.h"

inline QString FigureOf(const ModelName& model) { return CharacterModelData::Named(model.name)->figure; }
inline QString FigureOf(const CharacterModel& model) {
  return FigureOf({{QString::fromStdString(model.object().name)}});
}
inline QString FigureOf(const CharacterData& hero, int skin) {  // -1: he wears none
  const auto& skins = hero.characterSkins;
  return FigureOf(skin >= 0 && skin < skins.size() ? skins[skin].skinCharacterModel : hero.characterModel);
}
// In the gear that the player has given him. Some of it can't be seen on a hero, such as a charm.
inline QString DressedFigureOf(const CharacterData& hero, int skin) {
  QString figure = FigureOf(hero, skin);
  for (const WornItem& worn : StoredLoadout(hero).gear)
    if (worn.item->itemIcon.name.startsWith("figures/")) figure += '+' + worn.item->itemIcon.name.section('/', 1);
  return figure;
}

inline QString IconOf(const PictureName& picture) { return picture.name.section('/', -1); }  // as `Icon` calls it

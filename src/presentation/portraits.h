// What screens show of heroes: `image://figures/…`.
#pragma once
#include "character_model.h"

inline QString FigureOf(const ModelName& model) { return CharacterModelData::Named(model.name)->figure; }
inline QString FigureOf(const CharacterModel& model) {
  return FigureOf({{QString::fromStdString(model.object().name)}});
}

inline QString IconOf(const PictureName& picture) { return picture.name.section('/', -1); }  // as `Icon` calls it

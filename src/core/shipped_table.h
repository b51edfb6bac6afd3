// Design data that only one place reads, such as data/hero_odds.json. References in it are looked up in
// `GameInstance::Shipped()`, and no two records have the same `uniqueId`. It is read on first use. To read it at
// the start of the program:
//   const ReadAtStart oddsAtStart([] { ShippedTable<HeroPvpBalance>("hero_odds"); });
#pragma once
#include "design_data.h"
#include "game_instance.h"

template <class T> const QList<Asset<T>>& ShippedTable(const QString& fileName, QString T::*uniqueId = nullptr) {
  static const auto data = [&] {
    auto loaded = std::make_unique<DesignData>(&GameInstance::Shipped());
    uniqueId ? loaded->Add<T, QString>(fileName, uniqueId) : loaded->Add<T>(fileName);
    loaded->Load();
    return loaded;
  }();
  static const QList<Asset<T>> all = data->template All<T>();
  return all;
}

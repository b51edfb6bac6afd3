// What a thing adds, and what it added before it was raised.
#pragma once
#include "hero_stats.h"

struct ForgeStat {
  Q_GADGET
  FIELD(QString, icon)
  FIELD(QString, before)  // none: it is new
  FIELD(QString, after)
  bool operator==(const ForgeStat&) const = default;
};

QList<ForgeStat> StatsOf(const WornItem& item, const std::optional<WornItem>& before = {});

#include "field_plan.h"

QString FieldPlan::Fault() const {
  for (const WavePlan& wave : waves) {
    if (!rotten.contains(wave.rotten)) return "a wave is of " + wave.rotten + ", which isn't among the rotten";
    if (!(wave.until > wave.from)) return "a wave of " + wave.rotten + " ends before it begins";
  }
  for (const GiftPlan& gift : gifts) {
    for (const QString& field : gift.adds.keys() + gift.times.keys()) {
      if (HeroPlan::staticMetaObject.indexOfProperty(qPrintable(field)) < 0)
        return gift.name + " changes " + field + ", which no hero has";
    }
  }
  if (gifts.size() < 3) return "there are too few gifts to choose from";
  return "";
}

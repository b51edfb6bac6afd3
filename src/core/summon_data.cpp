#include "summon_data.h"

QString SummonData::Fault() const {
  if (summonId.trimmed().size() > MaxIdLength) return "summonId is longer than 32 characters";
  return "";
}

QString IdOf(const Asset<SummonData>& summon) {
  const QString id = summon->summonId.trimmed();
  return id.isEmpty() ? summon.name() : id;
}

QString DisplayNameOf(const Asset<SummonData>& summon) {
  return summon->displayName.trimmed().isEmpty() ? IdOf(summon) : summon->displayName;
}

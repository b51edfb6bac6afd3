// Names for an enum of a module without Qt, so that records can have it as a field. Beside the record stands
//   const EnumNames roles(QMetaType::fromType<TurretRole>(), {"Ranged", "Melee"});   numbered from 0
#pragma once
#include <QByteArrayList>
#include <QMetaType>

class EnumNames {
 public:
  EnumNames(QMetaType type, const QByteArrayList& names);

  static const QByteArrayList* Of(QMetaType type);  // none: it isn't named here
};

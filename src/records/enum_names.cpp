#include "enum_names.h"

#include <QHash>

namespace {

QHash<int, QByteArrayList>& All() {
  static QHash<int, QByteArrayList> all;  // by the type's number
  return all;
}

}  // namespace

EnumNames::EnumNames(QMetaType type, const QByteArrayList& names) { All()[type.id()] = names; }

const QByteArrayList* EnumNames::Of(QMetaType type) {
  const auto found = All().constFind(type.id());
  return found == All().constEnd() ? nullptr : &*found;
}

#include "shown.h"

namespace {

constexpr int wholeRow = Qt::UserRole, firstField = wholeRow + 1;

}  // namespace

QHash<int, QByteArray> RowsModel::roleNames() const {
  QHash<int, QByteArray> names{{wholeRow, "modelData"}};
  const QMetaObject* fields = type.metaObject();
  for (int i = 0; fields && i < fields->propertyCount(); ++i) names[firstField + i] = fields->property(i).name();
  return names;
}

QVariant RowsModel::data(const QModelIndex& index, int role) const {
  if (!index.isValid() || index.row() >= rowCount() || role < wholeRow) return {};
  const QVariant row = RowAt(index.row());
  if (role == wholeRow) return row;
  return type.metaObject()->property(role - firstField).readOnGadget(row.constData());
}

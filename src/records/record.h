// Plain structs that can be read by name: by the JSON reader and writer, by screens, by tests.
//   struct RewardData {
//     Q_GADGET
//     FIELD(QString, currencyId, "GO")
//     FIELD(int, amount)
//     bool operator==(const RewardData&) const = default;
//   };
// A record can have bases that are records. Enums need Q_ENUM or Q_ENUM_NS; a type with a comma needs a name of
// its own.
#pragma once
#include <QList>
#include <QMap>
#include <QObject>
#include <QString>

#define FIELD(type, name, ...)      \
  Q_PROPERTY(type name MEMBER name) \
 public:                            \
  type name{__VA_ARGS__};

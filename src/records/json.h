// The one reader and writer of JSON. It goes by the types of a record's fields: flags, numbers, texts, enums,
// records, lists and maps of these.
#pragma once
#include <QByteArray>
#include <QMetaType>
#include <functional>
#include <stdexcept>

// "mails[2].amount: 300 is no whole number from 0 to 255"
struct JsonError : std::runtime_error {
  explicit JsonError(const std::string& problem, const std::string& place = "");

  std::string problem, place;
};

struct JsonReading {
  bool strict = false;  // unknown fields, nulls and whole numbers below 0 are errors
  // Finds what a text stands for in a field of a type that isn't known here, and puts it there.
  std::function<void(const QString& text, QMetaType type, void* value)> reference;
};

struct JsonWriting {
  int indent = -1;         // spaces; below 0: all in one line
  bool enumNames = false;  // else their numbers
};

// What the text doesn't have, or has as null, stays as it is.
void ReadJson(const QByteArray& text, QMetaType type, void* value, const JsonReading& how = {});
QByteArray WriteJson(QMetaType type, const void* value, const JsonWriting& how = {});

template <class T> T FromJson(const QByteArray& text, const JsonReading& how = {}) {
  T value{};
  ReadJson(text, QMetaType::fromType<T>(), &value, how);
  return value;
}

template <class T> QByteArray ToJson(const T& value, const JsonWriting& how = {}) {
  return WriteJson(QMetaType::fromType<T>(), &value, how);
}

// Reads records from the server's answers. A row that can't be read is left out. Other players have written many
// of the texts, so all are made safe to show by untrusted_text.h.
#pragma once
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <optional>

#include "json.h"
#include "log.h"

QJsonObject WithSafeTexts(QJsonObject record);

template <class Record> std::optional<Record> ParseRecord(const QJsonValue& value) {
  if (!value.isObject()) return {};
  try {
    return FromJson<Record>(QJsonDocument(WithSafeTexts(value.toObject())).toJson(QJsonDocument::Compact));
  } catch (const JsonError& error) {
    WriteLog(Log::Level::Warning, "ServerReply", std::string("unreadable: ") + error.what());
    return {};
  }
}

template <class Record> QList<Record> ParseRecords(const QJsonValue& list) {
  QList<Record> records;
  for (const QJsonValue& one : list.toArray())
    if (const std::optional<Record> record = ParseRecord<Record>(one)) records << *record;
  return records;
}

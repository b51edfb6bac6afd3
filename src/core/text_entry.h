// One text of `data/texts`, in all languages.
#pragma once
#include "record.h"

struct TextEntry {
  Q_GADGET
  FIELD(QString, en)  // empty: its name
  FIELD(QString, es)
  FIELD(QString, pt)
  FIELD(QString, ja)
  FIELD(QString, zh)
  FIELD(QString, ko)
  bool operator==(const TextEntry&) const = default;

  QString In(const QString& languageID) const {
    for (const auto& [id, text] : {std::pair{u"es", &es}, {u"pt", &pt}, {u"ja", &ja}, {u"zh", &zh}, {u"ko", &ko}})
      if (languageID.compare(QStringView(id), Qt::CaseInsensitive) == 0) return *text;
    return en;
  }
  QString Fault() const {
    const bool isWhole = !es.isEmpty() && !pt.isEmpty() && !ja.isEmpty() && !zh.isEmpty() && !ko.isEmpty();
    return isWhole ? "" : "it has to be there in es, pt, ja, zh and ko";
  }
};

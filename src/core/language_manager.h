// The language that the player reads, and all texts in it. Code and screens write a text in English:
//   Tr("Victory")   Tr("Wave {0}", {3})          in C++
//   qsTr("Victory")                              in QML
// and `data/texts` has it in the other languages:
//   "Wave {0}": {"es": "Oleada {0}", "pt": "Onda {0}", "ja": "ウェーブ {0}", "zh": "第{0}波", "ko": "웨이브 {0}"}
// Where the same English words mean two things, a text goes by an identifier of its own and has an "en" too.
#pragma once
#include "events.h"
#include "per_game.h"
#include "record.h"
#include "text_pattern.h"

struct Language {
  Q_GADGET
  FIELD(QString, LanguageID)
  FIELD(QString, LanguageTitle)  // as it calls itself
  bool operator==(const Language&) const = default;
};

class LanguageManager {
 public:
  static inline const PerGame<LanguageManager> Instance;
  static const QList<Language> Languages;

  Event<> onLanguageChanged;

  QString GetCurrentLanguage() const;
  void SetLanguage(const QString& languageID);
  QString GetTextEntryByID(const QString& textID) const;  // empty if there is none

  static bool HasText(const QString& textID);
};

// The text itself where there is no translation, or where the gaps of the translation are broken.
QString Tr(const QString& text);
QString Tr(const QString& pattern, const std::vector<Gap>& gaps);

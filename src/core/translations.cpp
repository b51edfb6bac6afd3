#include "translations.h"

#include "language_manager.h"

QString CurrentLanguage() { return LanguageManager::Instance->GetCurrentLanguage(); }

QString Translated(const QString& text, const QMap<QString, QString>& translations, const QString& languageId) {
  for (const auto& [language, translation] : translations.asKeyValueRange()) {
    if (translation.isEmpty() || language.compare(languageId, Qt::CaseInsensitive) != 0) continue;
    return translation;
  }
  return text;
}

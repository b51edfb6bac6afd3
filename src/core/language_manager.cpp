#include "language_manager.h"

#include <QHash>

#include "design_data.h"
#include "device_language.h"
#include "preferences.h"
#include "text_entry.h"

namespace {

const QHash<QString, TextEntry>& TextEntries() {
  static const QHash<QString, TextEntry> all = [] {
    DesignData data;
    data.Add<TextEntry>("texts");
    data.Load();
    QHash<QString, TextEntry> entries;
    for (const Asset<TextEntry>& entry : data.All<TextEntry>()) entries.insert(entry.name(), *entry);
    return entries;
  }();
  return all;
}

const ReadAtStart atStart([] { TextEntries(); });

}  // namespace

const QList<Language> LanguageManager::Languages = {{"en", "English"}, {"es", "Español"}, {"pt", "Português"},
                                                    {"ja", "日本語"},  {"zh", "中文"},    {"ko", "한국어"}};

QString LanguageManager::GetCurrentLanguage() const { return preferences->Text(DeviceLanguage::PrefsKey, "en"); }

void LanguageManager::SetLanguage(const QString& languageID) {
  if (languageID.isEmpty())
    return WriteLog(Log::Level::Error, "LanguageManager", "SetLanguage called with null or empty languageID.");
  preferences->SetText(DeviceLanguage::PrefsKey, languageID);
  preferences->Save();
  onLanguageChanged.Tell();
}

QString LanguageManager::GetTextEntryByID(const QString& textID) const {
  const auto found = TextEntries().constFind(textID);
  return found == TextEntries().cend() ? QString() : found->In(GetCurrentLanguage());
}

bool LanguageManager::HasText(const QString& textID) { return TextEntries().contains(textID); }

QString Tr(const QString& text) {
  const QString translated = LanguageManager::Instance->GetTextEntryByID(text);
  return translated.isEmpty() ? text : translated;
}

QString Tr(const QString& pattern, const std::vector<Gap>& gaps) {
  if (const auto filled = TryFill(Tr(pattern), gaps)) return *filled;
  return TryFill(pattern, gaps).value_or(pattern);
}

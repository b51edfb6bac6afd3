#include "device_language.h"

#include "language_manager.h"
#include "preferences.h"

QString DeviceLanguage::For(QLocale::Language language) {
  const QString code = QLocale::languageToCode(language);
  return std::ranges::count(LanguageManager::Instance->Languages, code, &Language::LanguageID) > 0 ? code : "en";
}

void DeviceLanguage::ChooseOnFirstRun() {
  if (!preferences->Has(PrefsKey)) preferences->SetText(PrefsKey, For(QLocale().language()));
}

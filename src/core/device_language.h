// Sets the language of the game to that of the device, at the first start.
#pragma once
#include <QLocale>

struct DeviceLanguage {
  static inline const QString PrefsKey = "SelectedLanguage";

  static QString For(QLocale::Language language);  // "en" if the game doesn't come with that language
  static void ChooseOnFirstRun();                  // at the first start of the game; changes nothing later
};

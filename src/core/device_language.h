// The language with which the game begins: that of the device, until the player chooses one.
#pragma once
#include <QLocale>

struct DeviceLanguage {
  static inline const QString PrefsKey = "SelectedLanguage";

  static QString For(QLocale::Language language);  // "en" for those that the game doesn't speak
  static void ChooseOnFirstRun();
};

#include "local_number.h"

#include "translations.h"

QString LocalizeNumber(QString englishNumber) {
  const QString language = CurrentLanguage();
  if (language != "es" && language != "pt") return englishNumber;
  for (QChar& character : englishNumber) {
    if (character == '.') {
      character = ',';
    } else if (character == ',') {
      character = '.';
    }
  }
  return englishNumber;
}

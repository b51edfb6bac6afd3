#include "local_number.h"

#include "translations.h"

QString LocalizeNumber(QString english) {
  const QString language = CurrentLanguage();
  if (language != "es" && language != "pt") return english;
  for (QChar& sign : english) {
    if (sign == '.') {
      sign = ',';
    } else if (sign == ',') {
      sign = '.';
    }
  }
  return english;
}

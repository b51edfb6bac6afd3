// The installed build.
#pragma once
#include <QString>

struct AppVersion {
  static QString Name();
  static int Code();  // a later one is larger; 0: unknown

  static int CodeOf(const QString& name);  // 10203 of "1.2.3"
};

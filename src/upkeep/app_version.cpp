#include "app_version.h"

#include <QCoreApplication>
#include <QVersionNumber>

QString AppVersion::Name() { return QCoreApplication::applicationVersion(); }

int AppVersion::Code() { return CodeOf(Name()); }

int AppVersion::CodeOf(const QString& name) {
  const QVersionNumber version = QVersionNumber::fromString(name);
  return (version.majorVersion() * 100 + version.minorVersion()) * 100 + version.microVersion();
}

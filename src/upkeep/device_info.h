// Facts about the device that the game runs on. None of them identifies its owner.
#pragma once
#include <QSize>
#include <QString>

struct DeviceInfo {
  QString model, gpu, api, os, language;
  int ram = 0;  // MB
  int cores = 0;
  QSize screen;  // pixels

  static DeviceInfo Read();
};

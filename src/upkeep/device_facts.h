// The device that the game runs on, as its kind is known, and not its owner.
#pragma once
#include <QSize>
#include <QString>

struct DeviceFacts {
  QString model, gpu, api, os, language;
  int ram = 0;  // MB
  int cores = 0;
  QSize screen;  // pixels

  static DeviceFacts Read();
};

// What lies behind each way from home: a line for each, with the count on its badge.
#pragma once
#include "ways.h"

struct Door {
  QString name;
  Ways::OpenRoom open;
  std::function<int()> badge = {};  // what can be claimed or answered now; none: never any
  bool needsServer = false, isForStaff = false;
};

const QList<Door>& Doors();

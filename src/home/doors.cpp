#include "doors.h"

const QList<Door>& Doors() {
  static const QList<Door> all = {};
  return all;
}

// What belongs to the master and stands in no property, such as what lies on the ground. Whoever is to lead next
// tells it beforehand: so all hear it with the news of him, whatever becomes of his line.
#pragma once

struct Estate {
  virtual ~Estate() = default;
  virtual void TellAsMaster() = 0;  // by calls
};

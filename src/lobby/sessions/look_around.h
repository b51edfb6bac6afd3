// The sessions that can be seen just now, also from inside another one.
#pragma once
#include <optional>

#include "session_list.h"

// Sees them for as long as it lives, over one line.
class Lookout {
 public:
  Lookout();
  Lookout(const Lookout&) = delete;
  ~Lookout();

  bool HasSeen() const { return list->hasArrived; }  // anything, or that there is nothing
  const std::vector<SessionInfo>& Sessions() const { return list->sessions; }

 private:
  const Ref<GameObject> object;
  Ref<SessionList> list;
};

Task<std::optional<std::vector<SessionInfo>>> LookAround();  // once; none: nobody answers

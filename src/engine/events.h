// Tells listeners what has happened, in the order in which they came.
//   Event<int> hurt;                           hurt.Tell(points);
//   health->hurt.Add<&Bar::OnHurt>(*this);     in OnEnable; who comes again hears it once, as the last
//   health->hurt.Remove<&Bar::OnHurt>(*this);  in OnDisable
// A destroyed listener hears nothing more. An error in one is logged and keeps nothing from the others.
#pragma once
#include <algorithm>
#include <vector>

#include "log.h"
#include "ref.h"

template <class... Arguments> class Event {
 public:
  template <auto hook, std::derived_from<Living> Listener> void Add(Listener& listener) {
    Remove<hook>(listener);
    listeners.push_back({listener, &Call<hook, Listener>});
  }
  template <auto hook, std::derived_from<Living> Listener> void Remove(Listener& listener) {
    for (Entry& entry : listeners) {
      if (entry.listener == Ref<Living>(listener) && entry.call == &Call<hook, Listener>) entry.call = nullptr;
    }
    Tidy();
  }

  // A listener may add and remove others. Who comes meanwhile hears of the next time.
  void Tell(const Arguments&... arguments) {
    ++telling;
    for (std::size_t i = 0, count = listeners.size(); i < count; ++i) {
      const Entry entry = listeners[i];
      if (entry.call && entry.listener) Guard(*entry.listener, [&] { entry.call(*entry.listener, arguments...); });
    }
    --telling;
    Tidy();
  }

 private:
  struct Entry {
    Ref<Living> listener;
    void (*call)(Living&, const Arguments&...);
  };

  template <auto hook, class Listener> static void Call(Living& listener, const Arguments&... arguments) {
    (static_cast<Listener&>(listener).*hook)(arguments...);
  }

  void Tidy() {
    if (telling == 0) std::erase_if(listeners, [](const Entry& entry) { return !entry.call || !entry.listener; });
  }

  std::vector<Entry> listeners;
  int telling = 0;
};

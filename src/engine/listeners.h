// Those who want to be told when something happens, in the order in which they came.
//   const auto listening = door.opened.Add([] { … });    until `listening` goes
//   door.opened.Tell();
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

template <class... News> class Listeners {
 public:
  using Listener = std::function<void(News...)>;

  [[nodiscard]] std::shared_ptr<const Listener> Add(Listener listener) {
    auto kept = std::make_shared<const Listener>(std::move(listener));
    std::erase_if(listeners, [](const auto& one) { return one.expired(); });
    listeners.push_back(kept);
    return kept;
  }

  void Tell(News... news) const {
    const auto now = listeners;  // one may add another
    for (const auto& listener : now)
      if (const auto kept = listener.lock()) (*kept)(news...);
  }

 private:
  std::vector<std::weak_ptr<const Listener>> listeners;
};

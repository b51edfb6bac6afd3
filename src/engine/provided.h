// What a module needs of one that comes later in the map. It declares the functions, each with an answer for the
// case that nobody is there; the later one fills them in.
//   struct Scoreboard {
//     virtual ~Scoreboard() = default;
//     virtual void Show(int) {}
//   };
//   inline const PerGame<Provided<Scoreboard>> scoreboard;      scoreboard->Show(3);
//   class BigScoreboard : public Component, public Scoreboard { void Awake() override { *scoreboard = this; } … };
#pragma once
#include "ref.h"

template <class T> class Provided {
 public:
  void operator=(const Ref<T>& next) { provider = next; }
  explicit operator bool() const { return bool(provider); }
  T* operator->() { return provider ? &*provider : &nobody; }

 private:
  Ref<T> provider;
  T nobody;
};

#include "greetings.h"

#include "run_owner.h"
#include "ways.h"

void Greetings::Update() {
  const Ref<Ways>& ways = *Ways::Singleton;
  if (shown || due.empty() || runOwner->IsLoading() || !ways || !ways->IsAtHome()) return;
  const Open next = std::move(due.front());
  due.pop_front();
  shown = next();
}

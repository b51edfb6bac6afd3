#include "greetings.h"

#include "run_owner.h"
#include "settings_view.h"
#include "ways.h"

void Greetings::Update() {
  const Ref<Ways>& ways = *Ways::Singleton;
  if (shown || due.empty() || runOwner->IsLoading() || !ways || !ways->IsAtHome() || SettingsView::IsOpen())
    return;
  while (!shown && !due.empty()) {
    const Open next = std::move(due.front());
    due.pop_front();
    shown = next();
  }
}

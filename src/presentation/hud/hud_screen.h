// A piece of what one sees over a run. All lie on the object of `UIGameplay`, and each tells only its own QML of
// what has changed: a cooldown that runs doesn't make the others look at their texts.
#pragma once
#include "event_bus.h"
#include "moment.h"
#include "run_events.h"
#include "screen.h"

class GameplayManager;

class HudScreen : public Screen {
  Q_OBJECT

 public:
  void OnEnable() override;
  void OnDisable() override;

  static bool HasLevels();  // most matches against others have none, nor what they bring

 protected:
  virtual void Listen(bool /*on*/) {}  // names its handlers to `Hear`
  virtual void ApplyLanguage() {}

  template <auto... handlers> static void Hear(auto& self, bool on) {
    ((on ? EventBus::Subscribe<handlers>(self) : EventBus::Unsubscribe<handlers>(self)), ...);
  }

  // Where one reads what happens: "below" the hero. Once he has fallen, the panel about his revival lies there, so
  // "above" him; and nowhere, "", if cards lie there as well, or he reads there that he is cut off.
  QString PlaceForNews() const;

  static Ref<CharacterEntity> Hero();  // whom the screen shows
  static bool IsShown(const Ref<CharacterEntity>& hero) { return hero && hero == Hero(); }
  static const Ref<GameplayManager>& Run();

 private:
  void OnLanguage() { ApplyLanguage(); }
};

inline float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

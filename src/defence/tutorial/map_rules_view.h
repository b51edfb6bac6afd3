// The card on which a map explains itself before its first day. The run stands until the player has read it.
#pragma once
#include "narrative_manager.h"
#include "press_guard.h"

class MapRulesView : public Screen, public MapRulesCard {
  Q_OBJECT
  SHOWN(bool, isOpen)
  SHOWN(QString, title)
  SHOWN(QString, heading)
  SHOWN(QString, beginText)
  SHOWN(QString, figure)  // what the rules are about
  ROWS(QString, rules)
  SHOWN(bool, takesPresses)  // not those that were meant for the loading screen: it is told only once

 public:
  static inline const PerGame<Ref<MapRulesView>> Active;
  static bool IsShowing() { return *Active && (*Active)->isOpen; }

  void Show(const QString& title, const QString& heading, const QStringList& rules, const QString& button,
            DialogueManager::Callback closed) override;

  Q_INVOKABLE void Begin();

  void Awake() override;
  void Update() override;
  void OnDisable() override { pause = {}; }

 private:
  DialogueManager::Callback onClosed;
  Game::Pause pause;
  PressGuard guard;
};

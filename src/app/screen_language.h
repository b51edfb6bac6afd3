// Lets all screens speak the player's language: it answers their `qsTr`, and tells them when it changes. Signs in
// the world get its letters.
#pragma once
#include <QQmlEngine>
#include <QTranslator>

#include "ref.h"

class Game;

class ScreenLanguage : public QTranslator, public Living {
 public:
  ScreenLanguage(Game& game, QQmlEngine& engine);  // goes before both
  ~ScreenLanguage() override { EndLife(); }

  std::string LogName() const override { return "ScreenLanguage"; }
  bool isEmpty() const override { return false; }
  QString translate(const char*, const char* text, const char*, int) const override;

 private:
  void Apply();

  Game& game;
  QQmlEngine& engine;
};

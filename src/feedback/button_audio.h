// Lets the buttons and toggles of all screens be heard. Which sound it is, each control says itself.
#pragma once
#include <QQmlContext>
#include <QQmlEngine>
#include <memory>

class Game;

class ButtonAudio : public QObject {
  Q_OBJECT

 public:
  ButtonAudio(Game& game, QQmlEngine& engine);  // goes before both

  Q_INVOKABLE void Play(const QString& clip, const QString& tag) const;

 private:
  Game& game;
  QQmlContext context;
  std::unique_ptr<QObject> listener;
};

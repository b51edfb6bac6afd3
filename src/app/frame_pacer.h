// Timer for the game's frames: about 60 a second, but in single player fewer on a static screen, to save CPU time.
#pragma once
#include <QElapsedTimer>
#include <QQuickWindow>
#include <QTimer>

class FramePacer : public QObject {
 public:
  explicit FramePacer(QQuickWindow& window);

  QTimer timer;

  void SlowDownIfIdle(bool isMultiplayer);

 private:
  bool eventFilter(QObject*, QEvent* event) override;
  void SpeedUp();

  QQuickWindow& window;
  QElapsedTimer lastChange;
};

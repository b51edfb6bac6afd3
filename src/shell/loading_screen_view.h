// What one sees while a scene is being loaded: how far it is, and a tip.
#pragma once
#include <QSet>

#include "loading_silhouettes.h"
#include "screen.h"

class LoadingScreenView : public Screen {
  Q_OBJECT
  SHOWN(QString, label)
  SHOWN(int, dots)  // behind it
  SHOWN(float, progress)
  SHOWN(int, percent)
  SHOWN(QString, tip)
  SHOWN(float, tipOpacity, 1)
  SHOWN(bool, isNightfall)  // it leads into a run
  SHOWN(bool, isResting)    // nothing moves, so what lies below is drawn now, though one doesn't see it
  ROWS(Silhouette, silhouettes, id)
  ROWS(QString, strips)  // what they may show: kept ready

 public:
  Q_INVOKABLE void HaveStrip(const QString& strip);  // it is drawn. The figures set out when all are
  void SetProgress(float share);
  void LeadTo(const QString& scene);  // its tips suit what comes

  void Awake() override;
  void Update() override;

 private:
  void ShowTip();
  bool MayMove() const;

  double openedAt = 0, tipSince = 0;  // s of real time
  int tipNumber = 0;
  QString destination;
  std::optional<LoadingSilhouettes> lane;
  QSet<QString> drawn;
  long lastDrawn = 0;  // a frame
};

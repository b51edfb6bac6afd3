// Home: who the player is, what waits for him, and the ways to everything. The gold button starts the next run.
#pragma once
#include <QVariantMap>

#include "room.h"

class UIMainMenu : public Room {
  Q_OBJECT
  SHOWN(QString, player)
  SHOWN(int, level)
  SHOWN(int, exp)
  SHOWN(int, nextExp)  // 0: there is no next level
  SHOWN(QString, portrait)
  SHOWN(QString, hero)
  SHOWN(QString, mastery)
  SHOWN(int, passLevel)
  SHOWN(double, passPart)  // of the way to the next level
  SHOWN(int, passClaims)
  SHOWN(int, untilDaily)  // s
  SHOWN(QString, map)
  SHOWN(QString, mapPicture)
  SHOWN(QVariantMap, doors)  // what waits behind each; one that leads nowhere yet isn't there

 public:
  Q_INVOKABLE void Play();

 protected:
  void Opened() override;
  void Read() override;

 private:
  int mapId = 0;
};

void BuildHome();  // the scene "Home"

// Walks this player's hero by the keyboard, whenever no thumb is on the walking stick.
#pragma once
#include <QList>
#include <QString>

#include "component.h"
#include "vector.h"

class CharacterEntity;

inline const QString walkStick = "walk";  // as the screen calls it

class PCInputController : public Component {
 public:
  Ref<CharacterEntity> characterEntity;  // found by itself
  QList<Qt::Key> upKeys{Qt::Key_W, Qt::Key_Up}, downKeys{Qt::Key_S, Qt::Key_Down};
  QList<Qt::Key> leftKeys{Qt::Key_A, Qt::Key_Left}, rightKeys{Qt::Key_D, Qt::Key_Right};

  Vector3 Direction() const;  // of length 1, or none

  void Update() override;
};

// The name of the first that is a key; empty if there is none.
QString FirstKey(const QList<Qt::Key>& keys);

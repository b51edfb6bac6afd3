// Tells at home what became of a run in the middle of which the program had ended.
#pragma once
#include "cover.h"

struct LeftRun;

class LeftRunNotice : public Cover {
  Q_OBJECT
  SHOWN(QString, course)  // where he was, and how far he had come
  SHOWN(QString, kept)
  SHOWN(QString, chests)  // that it brought; none: it brought none

 public:
  void Tell(const LeftRun& run);
  Q_INVOKABLE void Dismiss() override { Close(); }
};

class LeftRunGreeting : public Component {
 public:
  void Update() override;
};

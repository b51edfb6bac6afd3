// What becomes of a hero who has fallen while the base fights on: he comes back by himself as long as he has
// hearts. After that he can be revived for diamonds, or the base defends itself.
#pragma once
#include "moment.h"
#include "screen.h"

enum class AvatarLifeState;

class FallenHero : public Screen {
  Q_OBJECT
  SHOWN(bool, returns)
  SHOWN(bool, isOffered)  // to revive him
  SHOWN(bool, isOut)
  SHOWN(int, seconds)  // until he is back, or the offer ends
  SHOWN(float, fill)   // 1 … 0
  SHOWN(int, price)    // in diamonds; below 0: the first time is free
  SHOWN(bool, showsKeys)

 public:
  Q_INVOKABLE void Revive();
  Q_INVOKABLE void Decline();

  void Update() override;

 private:
  void Answer(bool revive);
  void AnswerByKey();

  AvatarLifeState known{};
  float total = 1;  // s that the ring stands for
  Moment shown;
};

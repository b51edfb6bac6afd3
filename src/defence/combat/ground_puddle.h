// What the shots of a turret leave on the ground for a while: poison hurts whoever walks through it, yolk holds
// him up. Flyers don't mind.
#pragma once
#include "drawable.h"

class Turret;

class GroundPuddle : public Drawable {
 public:
  enum class Kind { Poison, Yolk };
  struct Content {
    Kind kind = Kind::Poison;
    float radius = 1, seconds = 1;
    float damagePerSecond = 0;
    float slowFraction = 0, slowSeconds = 0;
  };

  // Returns the puddle that covers the place from now on. One of the same turret and kind that is near takes it
  // up, and when there are too many, the oldest of them dries.
  static Ref<GroundPuddle> Spawn(Turret& owner, const Content& content, Vector3 place, int maxPerOwner);

  const Ref<Turret>& Owner() const { return owner; }  // missing once it is dismantled
  const Content& What() const { return content; }
  bool IsDrying() const;                             // it still shows, and does nothing any more
  float DamageDealt() const { return damageDealt; }  // by this one
  int Slowed() const { return slowed; }              // so often

  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  void Affect();
  void Bubble();

  Content content;
  Ref<Turret> owner;
  double born = 0, until = 0;           // s of the match
  double nextTick = 0, nextBubble = 0;  // s of the match
  float damageDealt = 0;
  int slowed = 0;
};

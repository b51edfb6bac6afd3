// Many small images that fly, grow and fade, all larger on a larger object. How, is written in
// `data/particles`:
//   Burst("hit", place);
//   object.Add<Particles>()->style = ParticlesNamed("flame");
#pragma once
#include <random>

#include "drawable.h"
#include "record.h"

struct ParticleStyle {
  Q_GADGET

 public:
  enum Image {
    Glow,
    Star,
    Puff,
    Ring,
    Splat,
    Spark,
    Drop,
    Bit,
    Flame,
    Plus,
    Flake,
    Bolt,
    Arrow,
    Slash,
    Shard,
    Swirl,
    Bubble
  };
  Q_ENUM(Image)

  FIELD(Image, image, Puff)
  FIELD(int, burst, 0)         // at once, when it begins
  FIELD(float, rate, 0)        // a second, from then on
  FIELD(float, duration, 0)    // s that the rate lasts; 0: until it is stopped
  FIELD(float, life, .5f)      // s
  FIELD(float, speed, 2)       // m/s at first
  FIELD(float, variety, .4f)   // share by which life, speed and size differ
  FIELD(float, rise, 0)        // m/s upwards, added to that
  FIELD(float, spread, 90)     // degrees away from upright; 90: all over the upper half
  FIELD(float, hollow, 0)      // degrees of that which they leave free in the middle
  FIELD(bool, forward, false)  // away from where its object looks, in place of upright
  FIELD(float, radius, 0)      // m from the middle, where they begin
  FIELD(float, gravity, 0)     // m/s²
  FIELD(float, drag, 0)        // how soon they slow down; 1: to a third within a second
  FIELD(float, size, .3f)      // m
  FIELD(float, endSize, 0)     // m
  FIELD(float, stretch, 0)     // s: longer by the way that they fly in this time
  FIELD(float, spin, 0)        // degrees a second
  FIELD(bool, steady, false)   // not turned at random: upright, or lying the way that its object looks
  FIELD(QString, colour, "#FFFFFF")
  FIELD(QString, endColour)    // none: as at first
  FIELD(float, opacity, 1)     // they fade in the second half of their life
  FIELD(bool, shines, false)   // adds light in place of covering
  FIELD(bool, inFront, false)  // nothing hides them
  FIELD(bool, follows, false)  // they move with their object
  FIELD(bool, lies, false)     // flat on the ground
  FIELD(int, most, 0)          // about so many at a time, of all that have this style; 0: any number

  int number = 0;  // among the styles of the data

  QString Fault() const;
};

const ParticleStyle& ParticlesNamed(const QString& name);        // throws for a name that isn't in the data
void Burst(const QString& name, Vector3 place, float size = 1);  // once, without an object

class Particles : public Drawable {
 public:
  ParticleStyle style;
  bool playsWhenCreated = true;

  // With all below its object.
  void Play();
  void Stop();   // no new ones
  void Clear();  // none at all

  void Restart();  // this one alone, without what it had before
  void Emit(int count, Vector3 place, float size = 1);
  bool IsAlive() const { return plays || !all.empty(); }

  void Start() override;
  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  struct Particle {
    Vector3 middle, from, velocity;
    double born;        // s
    float life, scale;  // s; a factor
    float turn;         // radians
  };

  void Begin();

  bool plays = false;
  double begun = 0;  // s
  float due = 0;     // particles
  std::vector<Particle> all;
  std::minstd_rand dice;  // not the game's: what is seen changes nothing
};

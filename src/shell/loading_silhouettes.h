// The strip on the loading screen: a hero goes as far as the bar is, and strikes the rotten ones who run at him.
#pragma once
#include "random.h"
#include "record.h"

// One figure, as the screen draws it.
struct Silhouette {
  Q_GADGET
  FIELD(int, id)
  FIELD(QString, strip)  // of frames side by side: "Knight/Run/16/1"
  FIELD(int, frames)
  FIELD(int, frame)
  FIELD(float, size)  // of the hero's
  FIELD(float, x)     // 0 to 1 is the width of the screen
  FIELD(float, tilt)  // degrees
  FIELD(float, opacity)
  bool operator==(const Silhouette&) const = default;
};

// A clip of a figure, as pictures.
struct FilmStrip {
  QString name;
  int frames = 0;
  float seconds = 0;
  bool repeats = false;

  static FilmStrip Of(const QString& figure, const QString& clip, float size = 1);  // of the hero's
  int FrameAt(float age) const;
};

class LoadingSilhouettes {
 public:
  LoadingSilhouettes(std::uint32_t seed, const QString& heroModel);

  void Advance(float seconds, float progress);  // how far the bar is: 0 to 1
  QList<Silhouette> Shown() const;
  QStringList Strips() const;  // all that may be shown

 private:
  struct Kind {
    FilmStrip run, death;
    float speed, size;
  };
  struct Foe {
    int id;
    const Kind* kind;
    float x;
    float age = 0;  // s, since it came or since it was struck
    bool isStruck = false;
  };

  void Walk(float seconds, float progress);
  void Strike(float seconds);
  void Advance(Foe& foe, float seconds) const;
  void SendFoe();
  Foe* NearestInReach();

  Random dice;
  FilmStrip walk;
  std::vector<FilmStrip> blows;
  std::vector<Kind> kinds;
  std::vector<Foe> foes;
  int lastFoe = 0;
  float nextFoe;     // s
  float way = 0;     // 0 to 1
  float walked = 0;  // s
  int blow = -1;
  float blowAge = -1;  // s; below 0: he isn't striking
  bool hasHit = false;
};

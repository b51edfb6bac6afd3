// Brings a face to life: now and then it blinks and looks around, and its mouth changes when it is told to. All
// of it follows game time. `face` is how it looks now; a screen shows the portrait that `Expression()` asks for.
#pragma once
#include "game_object.h"
#include "motion.h"
#include "random.h"

struct EyeRoute {
  struct Point {
    float right = 0, up = 0;  // of the eye's place at rest, as shares of the figure's height
  };
  std::vector<Point> rightEyeRoute, leftEyeRoute;  // an eye without a next point stays where it is
};

class FaceManager : public Component {
 public:
  bool useBlinkEyes = true;
  float minBlinkTime = 2.5f, maxBlinkTime = 7;  // s before each blink
  float startY = 1, endY = .1f;                 // height of an open and of a closed eye
  float blinkDuration = .2f;                    // s, down and up again

  bool useLookAround = true;
  float minLookAroundTime = 6, maxLookAroundTime = 14;  // s before each look
  std::vector<EyeRoute> randomEyeRoutes = UsualRoutes();
  float totalLookAroundDuration = 2.5f;                               // s; a movement that has begun is ended
  float betweenEachRouteDuration = .12f, delayToNextTransform = .7f;  // s of a movement, and of the rest after it

  int characterMouths = 3;  // beside the usual one
  static constexpr int laugh = 2;

  FacePose face;
  QString Expression() const;

  void BlinkEyes(float duration);  // now
  void ResetEyelids();
  void LookAround(float duration, const EyeRoute& route);
  void ChangeMouth(int mouthIndex, float duration = 1.5f);  // the latest one counts

  void OnEnable() override;
  void Update() override;

 private:
  struct Look {
    double at;  // s
    EyeRoute::Point right, left;
  };

  static std::vector<EyeRoute> UsualRoutes();
  void Lower(float share);  // of the way down: the lids
  void MoveEyes();

  // Its own: how long a menu is open mustn't change the next run.
  Random random{1};
  double nextBlink = 0, nextLook = 0;      // s
  double blinkBegan = 0, blinkLength = 0;  // s; 0: there is none
  std::vector<Look> looks;                 // between them the eyes move evenly
  double mouthUntil = 0;                   // s
};

// How a figure stands at a moment: turns and shifts of its parts, away from rest. At rest all is zero, so poses
// can be mixed. Turns are degrees, shifts are shares of the figure's height: a pose fits every build.
#pragma once
#include <array>

#include "figure.h"

struct PartPose {
  float pitch = 0, yaw = 0, roll = 0;  // tips forward, turns to its right, tips to its left
  float right = 0, up = 0, forward = 0;
};

// What a face does whose eyes are segments. Shifts are shares of the figure's height.
struct FacePose {
  struct Eye {
    float right = 0, up = 0;
    float closed = 0;  // 1: all of it
  };
  Eye rightEye, leftEye;
  float mouth = 0;  // the number of the one that is shown; 0 is the usual one
};

struct Pose {
  PartPose whole;     // with its feet; turns about the ground below it
  float tumble = 0;   // the whole, forward about its middle
  float growth = 0;   // 1: twice as large
  PartPose body;      // all but the legs; turns about its hips
  float stretch = 0;  // .1: a tenth higher, and thinner
  float landed = 0;   // 1: what hovers lies on the ground
  float dazed = 0;    // above a half: who has a dazed face shows it
  FacePose face;
  std::array<PartPose, 8> limbs = {};

  // The head turned to its right. That of a tower is what shoots.
  static Pose Aiming(float degrees);

  PartPose& operator[](Limb limb) { return limb == Limb::Body ? body : limbs[int(limb) - 1]; }
  const PartPose& operator[](Limb limb) const { return limb == Limb::Body ? body : limbs[int(limb) - 1]; }

  bool Shows(const Segment& segment) const;

  // A share of another pose, for all of the figure or for what is in the mask.
  void Mix(const Pose& other, float share);
  void Mix(const Pose& other, float share, class PartMask mask);
};

// Parts that a movement is for.
class PartMask {
 public:
  constexpr PartMask() = default;
  constexpr PartMask(std::initializer_list<Limb> limbs) {
    for (const Limb limb : limbs) bits |= 1u << int(limb);
  }
  constexpr bool Has(Limb limb) const { return bits >> int(limb) & 1; }

 private:
  unsigned bits = 0;
};
inline constexpr PartMask upperBody{Limb::Body,     Limb::Head,      Limb::RightArm, Limb::LeftArm,
                                    Limb::LeftWing, Limb::RightWing, Limb::Tail};

// A figure in a pose: where each of its segments is, seen from the figure's own place in the world.
class PosedFigure {
 public:
  PosedFigure(const Figure& figure, const Pose& pose);
  Place Of(const Segment& segment) const;

 private:
  const Figure& figure;
  const Pose& pose;
  Place whole, body;
};

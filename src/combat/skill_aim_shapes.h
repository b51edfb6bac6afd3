// What the ground shows while a skill is aimed, and how far it reaches. It is reckoned from the numbers that the
// skill is launched with, so that both agree.
#pragma once
#include "skill_data.h"

enum class AimShapeKind { None, Line, Cone, Circle, Arc };

// Lengths in m, angles in degrees.
struct AimShape {
  AimShapeKind kind = AimShapeKind::None;  // none: only a ring and a point
  float length = 0, width = 0, angle = 0;
  float innerLength = 0;      // where an arc begins
  float endRadius = 0;        // round the aimed point
  float innerRadius = 0;      // of a zone that does more, in the middle
  float rangeRing = 0;        // round the hero
  bool movablePoint = false;  // the aimed point goes as far as one pulls
  bool followsAim = false;

  bool castIndicator = false;  // fills up once it is cast
  float castDuration = 0;      // s

  float arcHeight = 0;  // of what is lobbed
  bool lane = false;    // the hero himself goes there
  bool stopsAtWalls = false, slamMarker = false;
  bool leap = false, leapOverObstacles = false;
  int chainJumps = 0;
  float chainRange = 0;
  int scatterCount = 0;
  float scatterRadius = 0, scatterMarkRadius = 0;

  bool IsVisible() const { return kind != AimShapeKind::None || rangeRing > .01f || endRadius > .01f; }
  bool operator==(const AimShape&) const = default;
};

namespace SkillAimShapes {

AimShape Resolve(const Asset<SkillData>& skill, int levelIndex, bool isBasicAttack);

}

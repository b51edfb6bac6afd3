// What lies where on the ground, and which colour it has before anything is strewn on it.
#pragma once
#include <algorithm>
#include <numbers>
#include <thread>

#include "ground.h"

constexpr float fullTurn = 2 * std::numbers::pi_v<float>;

// From 0 to 1, softly, as the value goes from the one to the other.
inline float SmoothStep(float from, float to, float value) {
  const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

float Clouds(float x, float y);  // 0 … 1, in patches about 1 across

// Gives each core its share of so many rows: the first, and the one after its last.
void ShareRows(int rows, auto work) {
  const int hands = int(std::max(1u, std::thread::hardware_concurrency()));
  std::vector<std::jthread> all;
  for (int hand = 0; hand < hands; ++hand) all.emplace_back(work, rows * hand / hands, rows * (hand + 1) / hands);
}

// What there is to know of a place. All of it changes slowly: the sharp borders are drawn from it.
struct GroundSpot {
  float broad, fine;                                 // clouds
  float path, bed, field, water, meadow, lawn, ice;  // m outside

  static constexpr float bank = .4f;  // m round water
  float FromBare() const { return std::min({path, bed, field, water - bank, ice}); }
};

// Spots are dear, so there are a few for each metre, and the pixels lie between them.
class GroundSurvey {
 public:
  GroundSurvey(const GroundPlan& plan, float spotsPerMetre);

  GroundSpot At(float x, float z) const;
  Colour ColourAt(const GroundSpot& spot, float x, float z) const;
  Colour GrassAt(const GroundSpot& spot, float x) const;  // if it grew there

  const GroundPlan& plan;

 private:
  float perMetre;
  int columns, rows;
  std::vector<GroundSpot> spots;
};

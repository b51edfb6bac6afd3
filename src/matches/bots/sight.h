// What a player sees of a run at one moment: only what is in the picture. Places are on the ground.
#pragma once
#include <vector>

#include "drop_entity.h"
#include "marks.h"

inline constexpr float heroRadius = .45f;  // m

struct Sight {
  struct Monster {
    Vector3 place, velocity;
    float radius = 0;  // m from its middle in which it bites the hero
    bool isBig = false, isBoss = false;
  };
  struct Shot {
    Vector3 place, velocity;
  };
  struct Warning {  // or a trap
    Place place;
    MarkShape shape;
    float timeLeft = 0;  // s until it strikes

    float Depth(Vector3 point) const;  // m from its edge to the point; below 0 outside
  };
  struct Loot {
    Vector3 place;
    DropEntity::DropType type;
    int value = 0;
  };

  double moment = 0;  // s of the match
  std::vector<Monster> monsters;
  std::vector<Shot> shots;
  std::vector<Warning> warnings;
  std::vector<Loot> loot;
  std::vector<Vector3> crates;
  std::vector<Vector3> chests;  // that he can pay for; each fell before his eyes
  std::vector<Vector3> bosses;  // one knows where they are

  static Sight Now();
  Sight After(float seconds) const;  // as he expects it to go on
};

// Who comes in which night on the four maps of the campaign, and how strong. Maps count from 0, the farm; nights
// from 1, and in the last the boss comes.
#pragma once
#include <set>
#include <vector>

enum class FarmEnemy {
  Ploom,
  PloomSmall,
  PloomMedium,
  PloomLarge,
  Brujo,
  Avestruz,
  Mapache,
  GallinaMini,
  GallinaBoss,
  Tortuga,
  Buho,
  CerdoMutante,
  DinoComun,
  TortugaGigante,
  Cerda,
  Dino,
};

struct WaveEntry {
  FarmEnemy enemy;
  int count;

  bool operator==(const WaveEntry&) const = default;
};

namespace CampaignWaves {

using Entries = std::vector<WaveEntry>;

constexpr int Maps = 4, Nights = 15, BossNight = 16, TotalNights = 16;
constexpr float MinNightGrowth = 1.06f;  // of the health of all that come

// What replaces the usual scaling of a defence.
struct Difficulty {
  float healthBase, healthGrowth, healthAccel, damageBase, countScale, bossHealthMultiplier, baseDamageGrowth;

  float HealthAt(int night) const;
};

int ClampMap(int map);
const Difficulty& For(int map);
float BaseHealth(FarmEnemy enemy);
FarmEnemy Boss(int map);

Entries Wave(int map, int night);
float SpawnDuration(int map, int night);  // s
int Count(int map, int night, FarmEnemy enemy);
std::set<FarmEnemy> Roster(int map);  // all who ever come

float Health(const Entries& wave);
int Total(int map, int night);            // so many are planned
Entries Composition(int map, int night);  // before later nights are made up to be harder than earlier ones

}  // namespace CampaignWaves

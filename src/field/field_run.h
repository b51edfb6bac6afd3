// A run in the first field: until dawn, if the hero stands so long.
#pragma once
#include "field_plan.h"
#include "network.h"
#include "sounds.h"

class FieldHero;
class Rotten;

class FieldRun : public Component, public SessionListener {
 public:
  enum class Phase { Fighting, Choosing, Won, Lost };

  static inline const PerGame<Ref<FieldRun>> Singleton;

  FieldPlan plan;
  Phase phase = Phase::Fighting;
  Ref<FieldHero> hero;
  int standing = 0;  // rotten ones
  int kills = 0, coins = 0, level = 1;
  int combo = 0, bestCombo = 0;  // kills, each soon after the one before, and unhurt
  QList<GiftPlan> offers;        // while choosing
  QMap<QString, int> taken;      // gifts, by name

  void Awake() override;
  void Start() override;
  void Update() override;
  void OnPlayerJoined(Player player) override;
  void OnData(Player from, const DataKey& key, const std::string& data) override;
  void OnSessionEnded(const std::string& why) override;

  float Seconds() const { return float(match().now - began); }
  float Lasted() const { return float(ended - began); }  // s, once it's over
  bool IsNight() const { return Left() < plan.seconds * .5f; }
  float Left() const { return std::max(0.f, plan.seconds - Seconds()); }  // s
  float NextLevel() const { return float(purse) / float(price); }         // from 0 to 1

  void CountKill(const Rotten& fallen);
  void CountCoin();
  void Offer();  // gifts to choose from
  void Choose(int offer);

 private:
  void LayGoldenEgg();
  Task<> End(Phase how);
  void Dawn();

  double began = 0, ended = 0, lastKill = -9;  // s on the match clock
  std::shared_ptr<Voice> music;
  int purse = 0, price = 0;  // coins towards the next level
  qsizetype goldenEggs = 0;
};

void AddFieldScene();
void OpenField();     // also for another try
void PlayTogether();  // with whoever else does so on the same relay

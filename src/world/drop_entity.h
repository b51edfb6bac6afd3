// Loot: it hops out of what left it, lies until the hero comes near, flies to him and is his. Where several play,
// each peer has a copy of it, and NetworkDropSync says who was first.
//   DropPool::Spawn(DropEntity::TemplateOf(DropEntity::DropType::Gold), place)->SetValue(3);
// A drop has neither collider nor model nor update: its pool looks after all of them at once.
#pragma once
#include <optional>

#include "template.h"

class CharacterEntity;
class DropPool;

class DropEntity : public Component {
 public:
  enum class DropType {
    Gold,
    Experience,
    Health,
    Shield,
    CollectAll,
    CollectGold,
    CollectExperience,
    CollectHealth
  };
  static constexpr int typeCount = 8;
  static constexpr float CollectRetrySeconds = 2;  // until a claim without an answer is sent again
  static constexpr float touchDistance = .5f;      // m from the hero's middle

  // "GoldDrop", "ExpDrop", "HealthDrop", "ShieldDrop", "CollectAllDrop", "CollectGoldDrop", "CollectExpDrop",
  // "CollectHealthDrop"
  static const Template& TemplateOf(DropType type);

  DropType type = DropType::Gold;
  int value = 1;               // means nothing to a magnet
  bool canAutoCollect = true;  // flies to a hero who comes into range
  float hopSeconds = 0;        // in which nobody can have it
  float hopDistance = 0;       // m at most; it lands on the same place for all peers, and where one can walk

  void SetValue(int amount) { value = amount; }
  int DropNetId() const { return dropNetId; }
  bool IsFlying() const { return bool(target); }
  Vector3 Origin() const { return origin; }                      // of its hop
  float Age() const { return float(match().now - appearedAt); }  // s

  // For the next one that is enabled.
  static void SetPendingNetId(int id);
  static void ClearPendingNetId();

  static Ref<CharacterEntity> FindLocalPlayer(bool& isLocal);  // else any hero
  static Ref<CharacterEntity> FindLocalPlayer();
  static bool IsLocalPlayer(const Ref<CharacterEntity>& hero);  // each is, while nobody knows better
  static bool ShouldAttract(DropType collector, DropType drop);
  static void AttractDrops(CharacterEntity& hero, DropType collector);

  void StartMagnet(CharacterEntity& hero);
  void TryCollect(CharacterEntity& hero);  // he touches it
  void ApplyDrop(CharacterEntity& hero);
  void OnNetworkCollected(bool collectedByLocalPlayer);

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class DropLook;
  friend class DropPool;

  std::uint32_t Mixed() const;  // chance, by its number
  float Ahead() const;          // 0 … 1 of a turn: no two keep time
  float Turn() const;           // radians by which it has turned
  Vector3 LandingPlace() const;
  void Meet(CharacterEntity& hero, float collectRange);
  void Fly();
  void MoveTo(Vector3 place);

  int dropNetId = 0;
  Ref<DropPool> pool;
  std::size_t slot = 0;  // in the pool's list
  bool isFromPool = false;
  Vector3 origin;
  double appearedAt = 0, pulledAt = 0;  // s of the match
  Ref<GameObject> target;
  float speed = 0;                  // m/s of its flight
  Vector3 recoil;                   // m that it backs away before it flies
  std::optional<double> claimedAt;  // s of game time
  bool releaseNextUpdate = false;
};

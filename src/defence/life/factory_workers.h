// Chicks that go about their work round a press or a mill. A mechanic hammers and rests; scientists walk round,
// and hop onto the machine. When the rotten ones come near, or the building is hit, mechanics run away and
// scientists play dead, until it has been calm for a while. Nothing in the run depends on them.
#pragma once
#include "build_cost.h"
#include "drawable.h"
#include "placed_structure.h"

struct Clip;

class FactoryWorkers : public Drawable {
 public:
  enum class Role { Mechanic, Scientists };
  enum class Act { Hidden, Work, Rest, Walk, Hop, Flee, Fall, Dead, GetUp };

  // Where they go, seen from the building.
  struct Spots {
    std::vector<Vector3> ring, high;  // round it, in walking order; on it
    int workIndex = 1, restIndex = 7;
  };

  Role role = Role::Mechanic;
  int count = 1;
  Spots spots;
  float threatDistance = 2.5f;  // m beyond the building's edge
  float calmSeconds = 3;
  float walkSpeed = 1.1f, runSpeed = 3.2f;  // m/s

  bool InDanger() const { return danger; }
  int Visible() const;
  Act ActOf(int worker) const { return workers[std::size_t(worker)].act; }

  // The spots that lie on the shorter way round, the last one is the goal.
  static std::vector<int> WayRound(int from, int to, int spots);

  void Start() override;
  void Update() override;
  void Draw(Picture& picture) const override;
  void OnDestroy() override;

 private:
  struct Worker {
    Vector3 at, facing{0, 0, -1};
    Act act = Act::Hidden;
    double until = 0;                               // s of the match, for acts that last
    const Clip *clip = nullptr, *before = nullptr;  // played now, and what it fades from
    double clipBegan = 0, beforeBegan = 0;          // s of the match
    std::vector<Vector3> path;                      // that is left
    Vector3 hopFrom, hopTo;
    double hopBegan = 0;
    int ring = 0;         // its spot
    bool onHigh = false;  // it stands on the machine
    int direction = 1;    // in which a scientist goes round
  };

  void OnHealthChanged(const Ref<PlacedStructure>&);
  bool IsMonsterNear() const;
  Vector3 Spot(int index) const;
  Vector3 InWorld(Vector3 spot) const;
  Vector3 WayOut(Vector3 from) const;

  void Appear(Worker& one);
  void Vanish(Worker& one, bool inSmoke);
  void React(Worker& one);
  void Step(Worker& one);
  void TakeNextTask(Worker& one);
  void GoRound(Worker& one, int to);
  void Arrive(Worker& one);
  void BeginWork(Worker& one);
  void HopTo(Worker& one, Vector3 place, bool up);
  void MoveHop(Worker& one);
  bool MoveAlong(Worker& one, float speed) const;  // true: it is there
  void Play(Worker& one, const Clip& clip) const;
  void Wait(Worker& one, Act act, double seconds) const;

  Ref<PlacedStructure> structure;
  std::vector<Worker> workers;
  Random random{1};  // the game's dice don't depend on what is seen
  double lastDanger = -1e9;
  float lastHealth = 0;
  bool danger = false;
};

// Scientists at the presses of yolk, a mechanic at the mills.
void Employ(GameObject& building, RunResource makes);

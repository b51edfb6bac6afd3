#include "run_map.h"

#include "game.h"
#include "landscape.h"
#include "run_layers.h"

namespace {

constexpr float height = 2;       // m of what blocks the way
constexpr float inSight = 12.5f;  // m beyond the edge that the widest screen shows
constexpr float margin = .4f;     // m between walkers' middles and what stands

void Block(const std::string& name, const Place& place, Vector3 size) {
  const Ref<GameObject> object = GameObject::CreateInactive(name);
  object->layer = layers::standing;
  if (name != "ground") object->tag = "Wall";
  object->local = place;
  const auto box = object->Add<BoxCollider>();
  box->size = size;
  box->center = {0, size.y / 2, 0};
  object->SetActive(true);
}

// The hero stands on it, and can't leave it.
void BuildGround(const RunPlan& plan) {
  constexpr float thick = 1;
  Block("ground", {{0, -thick, 0}}, {plan.width + 2 * thick, thick, plan.depth + 2 * thick});
  for (const float side : {-1.f, 1.f}) {
    Block("edge", {{side * (plan.width + thick) / 2, 0, 0}}, {thick, height, plan.depth + 2 * thick});
    Block("edge", {{0, 0, side * (plan.depth + thick) / 2}}, {plan.width + 2 * thick, height, thick});
  }
}

GroundPlan GroundOf(const RunPlan& plan) {
  GroundPlan ground{.size = plan.width + 2 * inSight};
  for (const PathPlan& path : plan.paths) {
    ground.paths.push_back({{}, path.width});
    for (qsizetype i = 0; i + 1 < path.line.size(); i += 2)
      ground.paths.back().line.emplace_back(path.line[i], path.line[i + 1]);
  }
  for (const BedPlan& bed : plan.beds) ground.beds.emplace_back(bed.x, bed.z, bed.width, bed.depth);
  return ground;
}

// All in the row.
std::vector<Place> PlacesOf(const PropPlan& prop) {
  const Rotation turn = Rotation::Yaw(Radians(prop.turn));
  std::vector<Place> places;
  for (int i = 0; i < prop.count; ++i) {
    const float aside = (float(i) - float(prop.count - 1) / 2) * prop.step;
    places.push_back(
        {Vector3{prop.x, 0, prop.z} + turn * Vector3{aside, 0, 0}, turn, Vector3{1, 1, 1} * prop.size});
  }
  return places;
}

}  // namespace

void BuildMap(const RunPlan& plan) {
  BuildGround(plan);
  const auto landscape = GameObject::Create("landscape")->Add<Landscape>();
  landscape->Paint(GroundOf(plan));
  std::vector<NavigationMesh::Block> blocks;
  for (const PropPlan& prop : plan.props) {
    for (const Place& place : PlacesOf(prop)) {
      landscape->Stand(prop.figure, place);
      if (!(prop.width > 0)) continue;
      const Vector3 size{prop.width, height, prop.depth};
      Block(prop.figure.toStdString(), place, size);
      blocks.push_back(place.Outward({{0, height / 2, 0}, {}, size}));
    }
  }
  const Vector3 corner{plan.width / 2, 0, plan.depth / 2};
  const NavigationMesh::Box ground{corner * -1, corner};
  Game::Current().crowd.mesh = std::make_unique<NavigationMesh>(ground.Top(), blocks, margin);
}

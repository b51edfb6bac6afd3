#include "landscape.h"

#include "per_game.h"

namespace {

// The same map again, as after another try, isn't painted anew.
struct Latest {
  GroundPlan plan;
  std::shared_future<std::shared_ptr<const GroundPainting>> painting;
};
const PerGame<Latest> latest;

}  // namespace

void Landscape::Paint(const GroundPlan& next) {
  plan = next;
  painting = {};
}

bool Landscape::IsPainted() const {
  return painting.valid() && painting.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Landscape::Stand(const QString& figure, const Place& place) {
  props.push_back({&FigureNamed(figure), place});
}

void Landscape::Draw(Picture& picture) const {
  if (plan && !painting.valid()) {
    if (!latest->painting.valid() || latest->plan != *plan) {
      const auto paint = [plan = *plan] {
        return std::make_shared<const GroundPainting>(PaintGround(plan), plan.size);
      };
      *latest = {*plan, std::async(std::launch::async, paint)};
    }
    painting = latest->painting;
  }
  if (IsPainted()) picture.ground = painting.get();
  for (const auto& [figure, place] : props) {
    constexpr float shadowReach = 3;  // m
    if (picture.camera.Sees(place.position, figure->reach * place.scale.x + shadowReach))
      picture.Add(*figure, {.place = place});
  }
}

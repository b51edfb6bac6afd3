#include "landscape.h"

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
    painting = std::async(std::launch::async, [plan = *plan] {
      return std::make_shared<const GroundPainting>(PaintGround(plan), plan.size);
    });
  }
  if (IsPainted()) picture.ground = painting.get();
  for (const auto& [figure, place] : props) {
    constexpr float shadowReach = 3;  // m
    if (picture.camera.Sees(place.position, figure->reach * place.scale.x + shadowReach))
      picture.Add(*figure, {.place = place});
  }
}

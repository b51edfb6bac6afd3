// What a map looks like: the ground, and all that only stands about.
#pragma once
#include <future>
#include <optional>

#include "catalogue.h"
#include "drawable.h"
#include "ground.h"

class Landscape : public Drawable {
 public:
  void Paint(const GroundPlan& plan);  // in the background, once one looks; until then one sees a meadow
  bool IsPainted() const;
  void Stand(const QString& figure, const Place& place);

  void Draw(Picture& picture) const override;

 private:
  struct Prop {
    const Figure* figure;
    Place place;
  };
  std::vector<Prop> props;
  std::optional<GroundPlan> plan;
  mutable std::shared_future<std::shared_ptr<const GroundPainting>> painting;
};

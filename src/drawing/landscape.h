// What a map looks like: the ground, and all that only stands about.
#pragma once
#include <map>
#include <memory>

#include "catalogue.h"
#include "clip.h"
#include "drawable.h"
#include "ground.h"

class Landscape : public Drawable {
 public:
  struct Prop {
    const Figure* figure;
    Place place;
    Colour tint = 0xFFFFFF;
    const Clip* clip = nullptr;  // that it plays for ever

    float Reach() const;  // m, within which anything of it can be seen
    void Draw(Picture& picture, double now) const;
  };

  void Paint(const GroundPlan& plan) { ground = std::make_shared<const GroundPlan>(plan); }  // once one looks
  void Stand(const Prop& prop);

  std::vector<Place> PlacesOf(const Figure& figure) const;

  void Draw(Picture& picture) const override;

 private:
  struct Plot {  // neighbours: if it is out of sight, none of them is looked at
    Vector3 middle;
    float reach = 0;  // m
    std::vector<Prop> props;
  };
  std::map<std::pair<int, int>, Plot> plots;
  std::shared_ptr<const GroundPlan> ground;
};

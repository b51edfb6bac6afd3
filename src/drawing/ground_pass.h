// Paints the ground of a picture, and draws it. The painting is the largest piece of the game's memory: it goes
// into its texture strip by strip.
#pragma once
#include <future>
#include <memory>

#include "gl_objects.h"
#include "ground_painter.h"
#include "lighting.h"

class GroundPass {
 public:
  explicit GroundPass(std::shared_ptr<const GroundPlan> plan) : plan(std::move(plan)) {}

  bool IsFor(const std::shared_ptr<const GroundPlan>& other);  // or for an equal one, as after another try
  void Prepare(bool waitsForPainting);                         // else a slow machine shows a sketch first
  bool IsPainted() const { return texture && !painting.valid(); }
  void Draw(const Lighting& lighting);

 private:
  struct Strip {
    std::shared_ptr<const GroundPainter> painter;
    int top;
    QImage image;
  };
  static Strip Paint(const std::shared_ptr<const GroundPainter>& painter, int top);
  void Take(Strip strip);  // and begin with the next

  std::shared_ptr<const GroundPlan> plan;  // none: a bare meadow
  std::future<Strip> painting;             // until the last is in the texture
  std::unique_ptr<Texture> unfinished;
  std::unique_ptr<Texture> texture;  // in play it is only ever enlarged
  Quads quad;
  Shader shader{"ground.vert", "ground.frag", "lighting.glsl"};
};

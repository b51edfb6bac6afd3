// Paints the ground of a picture, and draws it. The painting is the largest piece of the game's memory: it is kept
// only as a texture.
#pragma once
#include <future>
#include <optional>

#include "gl_objects.h"
#include "ground.h"
#include "lighting.h"

class GroundPass {
 public:
  explicit GroundPass(std::shared_ptr<const GroundPlan> plan) : plan(std::move(plan)) {}

  bool IsFor(const std::shared_ptr<const GroundPlan>& other);  // or for an equal one, as after another try
  void Prepare(bool waitsForPainting);                         // else a slow machine shows a sketch first
  bool IsPainted() const { return texture && !painting.valid(); }
  void Draw(const Lighting& lighting);

 private:
  std::shared_ptr<const GroundPlan> plan;  // none: a bare meadow
  std::future<QImage> painting;            // until it is in the texture
  std::optional<Texture> texture;          // in play it is only ever enlarged
  Quads quad;
  Shader shader{"ground.vert", "ground.frag", "lighting.glsl"};
};

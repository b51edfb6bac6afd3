// Paints the ground of a picture, and draws it. The painting is the largest piece of the game's memory: it is kept
// only as a texture, and the old one goes before the next is begun.
#pragma once
#include <future>
#include <optional>

#include "gl_objects.h"
#include "ground.h"
#include "lighting.h"

class GroundPass {
 public:
  // Whether it is another ground than before. The same map again, as after another try, isn't painted anew.
  bool ChangeTo(const std::shared_ptr<const GroundPlan>& next);
  void Prepare(bool waitsForPainting);  // else a slow machine shows a sketch first
  void Draw(const Lighting& lighting);

 private:
  std::shared_ptr<const GroundPlan> plan;  // none: a bare meadow
  std::future<QImage> painting;            // until it is in the texture
  std::optional<Texture> texture;          // in play it is only ever enlarged
  Quads quad;
  Shader shader{"ground.vert", "ground.frag", "lighting.glsl"};
};

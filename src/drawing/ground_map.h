// Shadows and the light of lamps on the ground that the camera sees, drawn from above.
#pragma once
#include "thing_pass.h"

class GroundMap : Gl {
 public:
  GroundMap();

  void DrawShadows(const Exposure& exposure, ThingPass& things);  // the map stays as it was
  void Finish(const Exposure& exposure);                          // now it has them, soft, and the lamps

  QVector4D Bind();  // as texture 0; gives the mapping from the world's x and z to it

 private:
  RenderTarget sharp, soft;
  QVector4D mapping;
  Buffer glows{GL_STREAM_DRAW};
  Quads whole, discs;
  Shader soften{"whole.vert", "soften.frag"}, glow{"glow.vert", "glow.frag"};
};

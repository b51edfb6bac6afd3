// Draws what is neither lit nor shaded, over what is there already.
#pragma once
#include <optional>

#include "exposure.h"
#include "gl_objects.h"
#include "shader.h"
#include "sign_sheet.h"

class SpritePass : Gl {
 public:
  SpritePass();

  void TakeSigns();  // before anything is drawn: writing into a texture waits for the painting
  void DrawSoft(const Exposure& exposure);   // with the flat triangles; hidden by what stands before them
  void DrawOnTop(const Exposure& exposure);  // with the signs

 private:
  void BeginBlending();
  void EndBlending();
  void DrawFlat(const Exposure& exposure);
  void DrawImages(const Exposure& exposure, const std::vector<Sprite>& sprites);
  void Draw(const Exposure& exposure, const std::vector<Sprite>& sprites, Shader& shader, float sheetShare = 1);

  bool hasRehearsed = false;  // the shader of flat triangles is there
  std::optional<Texture> images;
  std::optional<Texture> signs;  // the upper part of their sheet, as far as it is used
  SignSheet::Version signVersion;
  std::vector<Sprite> lying, halos, standing;
  Buffer spriteBuffer{GL_STREAM_DRAW}, flatBuffer{GL_STREAM_DRAW};
  Quads quads;
  VertexArray flatArray;
  Shader sprite{"sprite.vert", "sprite.frag"}, halo{"sprite.vert", "halo.frag"}, flat{"flat.vert", "flat.frag"};
};

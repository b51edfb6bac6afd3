// The meshes of all figures. They never change, so that renderers on other threads can read them.
#pragma once
#include "figure.h"

struct Hull {  // a ball round a thing
  Vector3 middle;
  float reach = 0;  // m
};

struct FigureMesh {
  Form form, shadow;
  Hull hull;  // of the form
};

class MeshBook {
 public:
  // Gives each segment the number of its mesh. `rough` is the same figure with less detail, for crowds.
  static Figure Keep(Figure figure, const Figure& rough);
  static Figure Keep(const Figure& figure) { return Keep(figure, figure); }

  static int Count();
  static const FigureMesh& At(int number);
};

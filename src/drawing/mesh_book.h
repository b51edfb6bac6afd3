// The meshes of all figures. They never change, so that renderers on other threads can read them.
#pragma once
#include "figure.h"

struct Hull {  // a ball round a thing
  Vector3 middle;
  float reach = 0;  // m
};

struct FigureMesh {
  const Form& form;  // that of its segment
  Form shadow;
  Form smooth;  // of those who come in crowds: the form with many more corners, for where these cost nothing
  Hull hull;
  bool isMinor;  // scenery, or a small limb of one in a crowd: nobody looks at it closely
};

class MeshBook {
 public:
  // For good, and gives each segment the number of its mesh. `smooth` is the same figure with more detail.
  static const Figure& Keep(const Figure& made, const Figure* smooth = nullptr);

  static int Count();
  static const FigureMesh& At(int number);
};

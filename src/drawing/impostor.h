// A form as one sees it from afar in one direction. Each texel has its colour, its normal and how far it stands
// out: so it can be lit and painted like the form itself, at the price of two triangles.
#pragma once
#include <vector>

#include "mesh_book.h"

// Where an impostor lies in the space of its form.
struct ImpostorPlane {
  Vector3 origin;     // its lower left corner
  Vector3 right, up;  // one texel
  Vector3 out;        // towards the eye, as far as anything stands before or behind the plane
  // How far the form stands out, roughly: x and y for each texel to the right and up, z at the origin.
  Vector3 depth;
};

struct Impostor {
  struct Texel {
    // The normal: right, up, out. Last: 0 nothing is here, 1 … 255 from behind the plane to before it.
    quint32 shape = 0;
    quint32 colour = 0;  // with its finish; where nothing is, that of a neighbour
  };
  ImpostorPlane plane;
  int width = 0, height = 0;
  std::vector<Texel> texels;  // row after row, from below
};

Impostor MakeImpostor(const Form& form, Hull hull, Vector3 toEye, float texelsPerMetre);

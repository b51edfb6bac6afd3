// Parts of trees and bushes. Small ones are flat, and tilted toward the camera.
#pragma once
#include "mesh.h"

Mesh LeafClump(float radius, Color low, Color high, int sides = 9);  // a clump of leaves, centered on the origin
Mesh Berry(float radius, Color rim, Color middle);                   // a disc that looks like a ball
Mesh Bloom(float radius, Color petals, Color middle);

// A tree that is pruned low and wide. It is 2.7 m high, with fruit only on top and in front.
Mesh FruitTree(Color bark, Color low, Color high, const Mesh& fruit);

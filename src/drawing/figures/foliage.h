// What trees and bushes are made of. The camera never turns and props look at it, so much that is small is flat.
#pragma once
#include "form.h"

Form Clump(float radius, Colour low, Colour high, int sides = 9);  // of leaves, round its middle
Form Berry(float radius, Colour rim, Colour middle);               // a disc that looks like a ball
Form Bloom(float radius, Colour petals, Colour middle);

// Pruned low and wide, 2.7 m high, with fruit all over the side that one sees.
Form FruitTree(Colour bark, Colour low, Colour high, const Form& fruit);

// What fences and props need to feel who pushes them.
#pragma once
#include "collider.h"

// Round all figures on and below its object. Without any it stays as it is.
void FitColliderToChildren(BoxCollider& collider);

// A trigger round a solid collider, so many m larger. The components beside the body above it hear of the heroes
// and monsters in it.
Ref<BoxCollider> CreateSensorCollider(const BoxCollider& solid, Vector3 more);

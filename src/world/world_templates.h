// Puts together what `data/world` describes, and places it on a map.
#pragma once
#include "design_data.h"
#include "game_object.h"
#include "world_data.h"

const DesignData& ShippedWorld();
void MakeWorldTemplates();  // once for the program; from then on they are found by their names

void AssembleBox(GameObject& object, const BoxData& data);
void AssembleBarrier(GameObject& object, const BarrierData& data);
void AssembleMovableProp(GameObject& object, const MovablePropData& data);
void AssembleDoor(GameObject& object, const DoorData& data);
void AssembleChest(GameObject& object, const ChestData& data);

// On each peer, with its scene.
Ref<GameObject> PlaceThing(const Template& what, Vector3 place, Rotation turn = {});
void BuildWorld(const WorldPlan& plan);

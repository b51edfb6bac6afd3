// The maps on which a base is defended.
#include <gtest/gtest.h>

#include "game.h"
#include "game_instance.h"
#include "run_scene.h"
#include "spawn_points.h"

// One that stands in water or in a barn would never come, and the night never end.
TEST(BaseMapsTest, MonstersCanAppearInEachSpawnArea) {
  for (const char* map : {"BaseFarm", "BaseCoast", "BaseTown", "BaseCity"}) {
    Game game;
    const Playing playing(game);
    AddScenes();
    game.scenes.Load(map)->Begin();
    for (int i = 0; i < 5; ++i) game.Frame(.02f);
    const auto areas = FindAll<SpawnPoints>();
    EXPECT_GE(areas.size(), 8u) << map;
    for (const Ref<SpawnPoints>& area : areas) {
      const Vector3 place = area->object().Position();
      EXPECT_TRUE(game.crowd.mesh->Nearest(place, area->radius)) << map << ": " << place.x << ", " << place.z;
    }
  }
}

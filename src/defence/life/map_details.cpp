#include "map_details.h"

#include "campaign_maps.h"
#include "core_skins.h"
#include "incubator_core.h"
#include "landscape.h"
#include "night_torch.h"
#include "spawn_bush.h"
#include "spawn_mist.h"
#include "spawn_points.h"
#include "structure_collapse.h"

namespace {

struct BushStyle {
  const char *bush, *leaves;
};
constexpr std::array<BushStyle, CampaignMaps::Count> bushStyles{{{"Bush", "bush_leaves"},
                                                                 {"Dune rose", "sand_spray"},
                                                                 {"Maple shrub", "amber_leaves"},
                                                                 {"Heap of rubbish", "rubbish"}}};

struct TorchStyle {
  const char *figure, *flame;
  float height, lightRadius;  // m
  Color color;
};
constexpr TorchStyle torchStyles[] = {{"Unlit torch", "torch_flame", 1.2f, 2.8f, 0xFFB052},
                                      {"Street lamp", nullptr, 2.7f, 3.6f, 0xFFD08A}};

void AddBush(const BushStyle& style, Vector3 position) {
  constexpr float size = 1.6f;
  const Ref<GameObject> object = GameObject::Create("bush", position);
  object->local.rotation = Rotation::Yaw(Radians(180));  // faces the camera
  object->local.scale = {size, size, size};
  const auto bush = object->Add<SpawnBush>();
  bush->figure = &FigureNamed(style.bush);
  bush->leaves = style.leaves;
}

void AddTorch(const TorchStyle& style, const Transform& post) {
  const Ref<GameObject> object = GameObject::CreateInactive("torch");
  object->local = post;
  const auto torch = object->Add<NightTorch>();
  torch->flame = style.flame;
  torch->height = style.height, torch->lightRadius = style.lightRadius, torch->color = style.color;
  object->SetActive(true);
}

}  // namespace

void ApplyCoreSkin(IncubatorCore& core) {
  const Asset<CoreSkinData> skin = CoreSkinCatalog::Find(CoreSkins::Selected());
  core.figure = skin->figure, core.hat = skin->hat;
}

void AddMapDetails(int mapIndex) {
  for (const Ref<SpawnPoints>& spawnArea : FindAll<SpawnPoints>())
    AddBush(bushStyles[std::size_t(mapIndex)], spawnArea->object().Position());
  for (const Ref<Landscape>& landscape : FindAll<Landscape>())
    for (const TorchStyle& style : torchStyles)
      for (const Transform& post : landscape->TransformsOf(FigureNamed(style.figure))) AddTorch(style, post);
  GameObject::Create("collapses")->Add<StructureCollapse>();
  GameObject::Create("mist")->Add<SpawnMist>();
}

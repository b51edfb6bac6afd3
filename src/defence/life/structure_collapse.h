// What one sees when a building falls: it shakes, sinks and tips over in smoke and flying stones, and under the
// dust lies its ruin.
#pragma once
#include "drawable.h"
#include "placed_structure.h"

class StructureCollapse : public Drawable {
 public:
  static constexpr float Shake = .18f, Fall = .75f;  // s
  static constexpr float RevealAt = .45f;            // share of the fall
  static constexpr float MaxTilt = 16;               // degrees

  void OnEnable() override { PlacedStructure::AnyRuined->Add<&StructureCollapse::OnRuined>(*this); }
  void OnDisable() override { PlacedStructure::AnyRuined->Remove<&StructureCollapse::OnRuined>(*this); }
  void Update() override;
  void Draw(Picture& picture) const override;

 private:
  struct Falling {
    Ref<StructureLook> look;  // none any more: it was dismantled
    const Figure* figure;
    Place place;    // as it stood
    Vector3 tilts;  // it tips about this axis
    double begun;   // s of game time
    bool revealed = false;

    float Width() const { return std::max(figure->width * place.scale.x, 1.f); }
    float Height() const { return std::max(figure->height * place.scale.y, .8f); }
  };

  void OnRuined(const Ref<PlacedStructure>& structure);
  void BurstOut(Vector3 ground, float width, float lift);

  std::vector<Falling> all;
  Random random{1};  // the game's dice don't depend on what is seen
};
